import type { BatteryLastData, DeviceRecord, LastLocation, VehicleRecord } from '../src/app/entity';
import { refuse } from './core/answers';
import { clock, DAY, HOUR } from './core/clock';
import { Table } from './core/table';
import type { UserRow } from './users';
import { at, vehicles as driven, type WorldVehicle } from './world';

export interface VehicleRow extends Omit<VehicleRecord, 'vehicleId' | 'll'> {
  vehicleId: number;
  deviceId: number | null;
  /** Who sees it. */
  userIds: number[];
}

export interface DeviceRow extends DeviceRecord {
  deviceId: number;
  userIds: number[];
}

const OWNER = 1;
/** Vehicles of the sub-users, by their position in the fleet. */
const SHARED: Record<number, number[]> = {
  2: [0, 1, 2, 5, 8, 11, 14],
  3: [3, 4],
  4: [9, 12, 13, 20],
};
const SIM_VENDORS = ['airtel', 'vodafone', 'idea', 'tatadocomo', 'bsnl'];
const PROTOCOLS = ['teltonika', 'gt06', 'teltonika', 'dunmerevts'];
const SCHOOL_USERS = [5, 6];

export const vehicles = new Table<VehicleRow, 'vehicleId'>('vehicleId', () =>
  driven.map((vehicle, index) => ({
    vehicleId: vehicle.id,
    vehicleDisplayName: vehicle.name,
    vehicleNumber: vehicle.plate,
    vehicleDescription: '',
    vehicleManfacturer: vehicle.make,
    vehicleModel: vehicle.model,
    vehicleType: vehicle.kind === 'device' || vehicle.kind === 'mobile' ? 'car' : vehicle.kind,
    status: 'A',
    deviceId: vehicle.deviceId || null,
    userIds: [
      OWNER,
      ...Object.keys(SHARED)
        .map(Number)
        .filter((userId) => SHARED[userId]!.includes(index)),
      ...(vehicle.routeId ? SCHOOL_USERS : []),
    ],
  })),
);

export const devices = new Table<DeviceRow, 'deviceId'>('deviceId', () => [
  ...driven.filter(({ deviceId }) => deviceId).map(seedDevice),
  // Two that wait for a vehicle.
  ...['Spare tracker 1', 'Spare tracker 2'].map((name, index) => ({
    ...seedDevice({ ...driven[index]!, kind: 'device' }, 60 + index),
    deviceId: 1901 + index,
    imei: `86009000000190${index + 1}`,
    name,
  })),
]);

function seedDevice(vehicle: WorldVehicle, index: number): DeviceRow {
  return {
    deviceId: vehicle.deviceId,
    name: `Tracker ${vehicle.plate}`,
    imei: vehicle.uniqueId,
    equipmentType: vehicle.kind,
    model: protocolOf(vehicle),
    vendorName: SIM_VENDORS[index % SIM_VENDORS.length]!,
    simNumber: `89910${1_000_000_000 + index * 7_654_321}`,
    mobileNumber: `+91-${9_920_000_000 + index * 13_579}`,
    installationDate: Date.UTC(2025, 1, 3, 6) + index * 9 * DAY,
    description: '',
    metaData: index === 6 ? '{"RedBus":"on"}' : index === 21 ? '{"url":"on"}' : '',
    status: 'A',
    userIds: [OWNER],
  };
}

/** Battery packs speak a protocol of their own, phones none. */
function protocolOf(vehicle: WorldVehicle): string {
  if (vehicle.kind === 'raft') {
    return 'orlix';
  }
  return vehicle.kind === 'mobile' ? '' : PROTOCOLS[vehicle.id % PROTOCOLS.length]!;
}

export function vehiclesOf(user: UserRow): VehicleRow[] {
  return vehicles.all().filter(({ userIds }) => userIds.includes(user.userId));
}

export function ownVehicle(user: UserRow, id: unknown): VehicleRow {
  const vehicle = vehicles.find(id);
  return vehicle?.userIds.includes(user.userId) ? vehicle : refuse('No such vehicle');
}

/** A device belongs to whoever added it, and to everybody who sees its vehicle. */
export function devicesOf(user: UserRow): DeviceRow[] {
  const mapped = new Set(vehiclesOf(user).map(({ deviceId }) => deviceId));
  return devices
    .all()
    .filter(({ deviceId, userIds }) => userIds.includes(user.userId) || mapped.has(deviceId));
}

export function ownDevice(user: UserRow, id: unknown): DeviceRow {
  return (
    devicesOf(user).find(({ deviceId }) => deviceId === Number(id)) ?? refuse('No such device')
  );
}

/** The moving thing that carries this device. */
export function carrierOf(deviceId: unknown): WorldVehicle | undefined {
  return driven.find((vehicle) => vehicle.deviceId && vehicle.deviceId === Number(deviceId));
}

/** Most numbers travel as text, as the devices' gateway stores them. */
export function positionOf(deviceId: unknown, time = clock.now()): LastLocation | undefined {
  const carrier = carrierOf(deviceId);
  const fix = carrier && at(carrier.id, time);
  if (!fix) {
    return undefined;
  }
  const heavy = carrier.kind === 'bus' || carrier.kind === 'truck';
  const volts = (fix.ignition ? 13.9 : 12.4) * (heavy ? 2 : 1) + (carrier.id % 5) / 20;
  const charge = fix.ignition ? 96 : 78 + 17 * Math.sin(fix.time / (5 * HOUR) + carrier.id);
  return {
    latitude: fix.latitude.toFixed(6),
    longitude: fix.longitude.toFixed(6),
    course: fix.course.toFixed(0),
    speedKPH: fix.speedKnots.toFixed(2),
    deviceTime: fix.time,
    serverTime: fix.time + 400 + (carrier.id % 7) * 150,
    battery: charge.toFixed(1),
    altitude: (214 + 6 * Math.sin(fix.latitude * 900)).toFixed(0),
    rpm: (fix.ignition ? 820 + fix.speedKnots * 48 : 0).toFixed(0),
    voltage: volts.toFixed(2),
    ignition: `${fix.ignition}`,
    protocol: protocolOf(carrier),
  };
}

/** The last reading of a battery pack; other devices have none. */
export function batteryOf(deviceId: unknown, time = clock.now()): BatteryLastData | undefined {
  const carrier = carrierOf(deviceId);
  const fix = carrier && at(carrier.id, time);
  if (!fix || protocolOf(carrier) !== 'orlix') {
    return undefined;
  }
  const load = fix.speedKnots / 100;
  const reading: Record<string, string> = {
    protocol: 'orlix',
    betteryCellCount: '16',
    temperatureSensorCount: '5',
  };
  for (let cell = 1; cell <= 16; cell++) {
    reading[`B${cell}`] = (3.34 - load + 0.02 * Math.sin(cell * carrier.id)).toFixed(3);
  }
  for (let sensor = 1; sensor <= 5; sensor++) {
    reading[`T${sensor}`] = sensor === 5 ? 'NC' : (27 + sensor + load * 30).toFixed(1);
  }
  return reading;
}

export function vehicleRecord({ userIds: _, ...vehicle }: VehicleRow): VehicleRecord {
  const device = devices.find(vehicle.deviceId);
  return {
    ...vehicle,
    equipmentType: device?.equipmentType ?? '',
    metaData: device?.metaData ?? '',
    ll: positionOf(vehicle.deviceId),
  };
}
