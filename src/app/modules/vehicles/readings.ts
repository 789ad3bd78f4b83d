import type { NumberText } from '../../entity';
import { toNumber } from '../../utils';

/** A reading of a device as a number; 0 when it is missing or can't be read. */
export const reading = (value: NumberText | null | undefined) => toNumber(value) || 0;
