import type { LastLocation, VehicleRecord } from '../../../entity';
import { toNumber } from '../../../utils';

const TEXTS = ['vehicleDisplayName', 'vehicleNumber', 'equipmentType', 'metaData'] as const;
const TIMES = ['deviceTime', 'serverTime', 'timestamp'];
/** Beyond it there are no dates. */
const LAST_MS = 8.64e15;
/** Devices that lost their way report speeds beyond any vehicle's. */
const FASTEST_KNOTS = 900_000;

/**
 * Devices and partners write into vehicles what they like. Here a record loses what no screen could
 * show: a single broken one would take the whole list away.
 */
export function soundVehicle(record: VehicleRecord): VehicleRecord {
  const vehicle = { ...record };
  for (const key of TEXTS) {
    const value: unknown = vehicle[key];
    if (value === null) delete vehicle[key];
    else if (value && typeof value !== 'string') vehicle[key] = JSON.stringify(value);
  }
  if (vehicle.ll) vehicle.ll = soundLocation(vehicle.ll);
  return vehicle;
}

/** The same for a position, as a vehicle has it and as a live message brings it. */
export function soundLocation(last: LastLocation): LastLocation | undefined {
  if (typeof last !== 'object' || Array.isArray(last)) return undefined;
  const isSound = ([key, value]: [string, unknown]) =>
    TIMES.includes(key) ? Math.abs(Number(value)) <= LAST_MS : typeof value !== 'object';
  const entries = Object.entries(last).filter(isSound);
  const sound = Object.fromEntries(entries) as unknown as LastLocation;
  if (toNumber(sound.speedKPH) > FASTEST_KNOTS) sound.speedKPH = 0;
  return sound;
}
