import type { EpochMs, LastLocation, NumberText } from '../../entity';
import { toNumber } from '../../utils';
import { listStatus, movingStatus } from '../tracker/vehicle-state';

/** A reading of a device as a number; 0 when it is missing or can't be read. */
export const reading = (value: NumberText | null | undefined) => toNumber(value) || 0;

/** A vehicle that fell silent on its way may stand by now: its speed is the last one. */
export const isSpeedOld = (last?: LastLocation | null, now?: EpochMs) =>
  movingStatus(reading(last?.speedKPH)) !== 'stopped' &&
  ['stopped', 'no-data'].includes(listStatus(last, now));
