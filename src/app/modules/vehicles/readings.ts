import type { NumberText } from '../../entity';
import { toNumber } from '../../utils';

/** A reading of a device as a number; 0 when it is missing or can't be read. */
export const reading = (value: NumberText | null | undefined) => toNumber(value) || 0;

/** Devices that lost their way report speeds beyond any vehicle's. */
const FASTEST_KNOTS = 900_000;

export const plausibleSpeed = <Speed extends NumberText | undefined>(knots: Speed): Speed | 0 =>
  reading(knots) > FASTEST_KNOTS ? 0 : knots;
