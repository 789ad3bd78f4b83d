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
/** Vehicles that sub-users see too, by their names. */
const SHARED: [userId: number, vehicles: RegExp][] = [
  [2, /^(Taxi|Patrol)/],
  [3, /^(Ambulance|Office)/],
  [4, /^(Parcel|Courier)/],
  [5, /^School Bus/],
  [6, /^School Bus 3$/],
];
const SIM_VENDORS = ['airtel', 'vodafone', 'idea', 'tatadocomo', 'bsnl'];
const PROTOCOLS = ['teltonika', 'gt06', 'teltonika', 'dunmerevts'];
/** Partners who get the positions of a vehicle. */
const PARTNERS: Record<string, string> = {
  'City Bus 1': '{"RedBus":"on"}',
  'Night Haul 1': '{"url":"on"}',
};

export const vehicles = new Table<VehicleRow, 'vehicleId'>('vehicleId', () =>
  driven.map((vehicle) => ({
    vehicleId: vehicle.id,
    vehicleDisplayName: vehicle.name,
    vehicleNumber: vehicle.plate,
    vehicleDescription: '',
    vehicleManfacturer: vehicle.make,
    vehicleModel: vehicle.model,
    vehicleType: vehicle.kind === 'bus' || vehicle.kind === 'truck' ? vehicle.kind : 'car',
    status: 'A',
    deviceId: vehicle.deviceId || null,
    userIds: [
      OWNER,
      ...SHARED.filter(([, shared]) => shared.test(vehicle.name)).map(([userId]) => userId),
    ],
  })),
);

export const devices = new Table<DeviceRow, 'deviceId'>('deviceId', () => [
  ...driven.filter(({ deviceId }) => deviceId).map(seedDevice),
  // Two that wait for a vehicle.
  ...['Spare tracker 1', 'Spare tracker 2'].map((name, index) => ({
    ...seedDevice({ ...driven[0]!, kind: 'device' }, 60 + index),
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
    // The plain tracker of a car has no icons of its own.
    equipmentType: vehicle.kind === 'car' ? 'device' : vehicle.kind,
    model: protocolOf(vehicle),
    vendorName: SIM_VENDORS[index % SIM_VENDORS.length]!,
    simNumber: `89910${1_000_000_000 + index * 7_654_321}`,
    mobileNumber: `+91-${9_920_000_000 + index * 13_579}`,
    installationDate: Date.UTC(2025, 1, 3, 6) + index * 9 * DAY,
    description: '',
    metaData: PARTNERS[vehicle.name] ?? '',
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
export function positionOf(deviceId: unknown, watchedEvery?: number): LastLocation | undefined {
  const carrier = carrierOf(deviceId);
  const fix = carrier && at(carrier.id, clock.now(), watchedEvery);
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
export function batteryOf(deviceId: unknown): BatteryLastData | undefined {
  const carrier = carrierOf(deviceId);
  const fix = carrier && at(carrier.id, clock.now());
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
