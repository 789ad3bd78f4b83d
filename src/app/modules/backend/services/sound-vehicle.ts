import type { LastLocation, VehicleRecord } from '../../../entity';

const TEXTS = ['vehicleDisplayName', 'vehicleNumber', 'equipmentType', 'metaData'] as const;
const TIMES = ['deviceTime', 'serverTime', 'timestamp'];
/** Beyond it there are no dates. */
const LAST_MS = 8.64e15;

/**
 * Devices and partners write into vehicles what they like. Here a record loses what no screen could
 * show: a single broken one would take the whole list away.
 */
export function soundVehicle(record: VehicleRecord): VehicleRecord {
  const vehicle = { ...record };
  for (const key of TEXTS) {
    const value: unknown = vehicle[key];
    if (value && typeof value !== 'string') vehicle[key] = JSON.stringify(value);
  }
  if (vehicle.ll) vehicle.ll = soundLocation(vehicle.ll);
  return vehicle;
}

/** The same for a position, as a vehicle has it and as a live message brings it. */
export function soundLocation(last: LastLocation): LastLocation | undefined {
  if (typeof last !== 'object' || Array.isArray(last)) return undefined;
  const isSound = ([key, value]: [string, unknown]) =>
    TIMES.includes(key) ? Math.abs(Number(value)) <= LAST_MS : typeof value !== 'object';
  return Object.fromEntries(Object.entries(last).filter(isSound)) as unknown as LastLocation;
}
