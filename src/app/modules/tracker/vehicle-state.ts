import type { EpochMs, LastLocation, NumberText } from '../../entity';
import { knotsToKmh } from '../../utils/numbers';
import { serverNow } from '../../utils/server-time';

/**
 * How a vehicle does. Four places tell it, each by a rule of its own, and all four rules are here:
 * the vehicle list, the fleet map, a vehicle that is followed or replayed, and the tracker screen.
 */
export type VehicleStatusKey = 'moving' | 'idle' | 'stopped' | 'no-data';

const MINUTE_MS = 60_000;
const DAY_MIN = 24 * 60;

/** In the vehicle list, where every position counts as one minute older than it is. */
export function listStatus(last?: LastLocation | null, now = serverNow()): VehicleStatusKey {
  const time = parseInt(String(last?.deviceTime), 10);
  return byAgeAndSpeed(time - MINUTE_MS, last?.speedKPH, now);
}

/** On the fleet map. */
export function mapStatus(
  knots: NumberText | undefined,
  deviceTime: EpochMs | undefined,
  now: EpochMs,
): VehicleStatusKey {
  return byAgeAndSpeed(deviceTime, knots, now);
}

/** Of a vehicle on the move, live or replayed: by its speed alone. */
export function movingStatus(knots: NumberText | null | undefined): VehicleStatusKey {
  const speedKmh = knotsToKmh(knots);
  if (speedKmh < 3) return 'stopped';
  return speedKmh < 10 ? 'idle' : 'moving';
}

/** On the screen that shows the last position of a single vehicle. */
export function trackerStatus(last: LastLocation, now = serverNow()): 'Moving' | 'Idle' {
  const isFresh = !!last.timestamp && now - last.timestamp < 5 * MINUTE_MS;
  return isFresh && Number(last.speedKPH) > 0 ? 'Moving' : 'Idle';
}

function byAgeAndSpeed(
  time: EpochMs | undefined,
  knots: NumberText | undefined,
  now: EpochMs,
): VehicleStatusKey {
  if (!time || time < 0) return 'no-data';
  const speedKmh = knotsToKmh(knots) || 0;
  const ageMin = (now - time) / MINUTE_MS;
  if (ageMin >= DAY_MIN) return 'no-data';
  if (ageMin >= 5) return 'stopped';
  if (ageMin >= 0 && speedKmh < 1) return 'idle';
  return speedKmh > 1 ? 'moving' : 'no-data';
}

/** The kinds of vehicle that have pictures of their own. */
const FAMILIES = ['car', 'bus', 'truck', 'mobile', 'raft'];

const SUFFIXES: Record<VehicleStatusKey, string> = {
  moving: '-x-running.png',
  idle: '-x-idle.png',
  stopped: '-x.png',
  'no-data': '-x-no-data.png',
};

/** The picture of a vehicle from above, such as "bus-x-idle.png". */
export function vehicleIcon(equipmentType: string | undefined, status: VehicleStatusKey): string {
  const family = FAMILIES.find((name) => name === equipmentType) ?? 'car';
  return family + SUFFIXES[status];
}
