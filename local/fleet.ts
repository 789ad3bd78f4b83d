import type { BatteryLastData, DeviceRecord, LastLocation, VehicleRecord } from '../src/app/entity';
import { refuse } from './core/answers';
import { clock, DAY, HOUR } from './core/clock';
import { Table } from './core/table';
import { at } from './driving';
import { families } from './school/roster';
import { familyOf, type UserRow } from './users';
import { newcomers, vehicles as driven, type WorldVehicle } from './world';

/** A vehicle is its owner's, whose parent accounts see it too, and theirs with whom it is shared. */
interface Ownership {
  ownerId: number;
  allottedAt: number;
  sharedWith: number[];
}

export interface VehicleRow extends Omit<VehicleRecord, 'vehicleId' | 'll'> {
  vehicleId: number;
  deviceId: number | null;
  ownership: Ownership;
}

export interface DeviceRow extends DeviceRecord {
  deviceId: number;
  installationDate: number;
  /** Since when a vehicle carries it that it didn't come with. */
  mountedAt?: number;
  /** Whose it is until a vehicle carries it. */
  ownerId: number;
}

const FLEET_OWNER = 1;
const OWNERS: [userId: number, vehicles: RegExp][] = [
  [2, /^(Taxi|Patrol)/],
  [3, /^(Ambulance|Office)/],
  [4, /^(Parcel|Courier)/],
  [5, /^School Bus/],
];
const SIM_VENDORS = ['airtel', 'vodafone', 'idea', 'tatadocomo', 'bsnl'];
const PROTOCOLS = ['teltonika', 'gt06', 'teltonika', 'dunmerevts'];
/** Partners who get the positions of a vehicle. */
const PARTNERS: Record<string, string> = {
  'City Bus 1': '{"RedBus":"on"}',
  'Night Haul 1': '{"url":"on"}',
};

export const vehicles = new Table<VehicleRow, 'vehicleId'>('vehicleId', () =>
  driven.map((vehicle, index) => ({
    vehicleId: vehicle.id,
    vehicleDisplayName: vehicle.name,
    vehicleNumber: vehicle.plate,
    vehicleDescription: '',
    vehicleManfacturer: vehicle.make,
    vehicleModel: vehicle.model,
    vehicleType: vehicle.kind === 'bus' ? 'bus' : 'car',
    status: 'A',
    deviceId: vehicle.deviceId || null,
    ownership: {
      ownerId: OWNERS.find(([, owned]) => owned.test(vehicle.name))?.[0] ?? FLEET_OWNER,
      // Some change hands every month.
      allottedAt: Math.max(installed(index), daysAgo((index * 13) % 90) + 11 * HOUR),
      sharedWith: parentsOn(vehicle.routeId),
    },
  })),
);

export const devices = new Table<DeviceRow, 'deviceId'>('deviceId', () => [
  ...driven.filter(({ deviceId }) => deviceId).map(seedDevice),
  // Two that wait for a vehicle.
  ...['Spare tracker 1', 'Spare tracker 2'].map((name, index) => ({
    ...seedDevice({ ...driven[0]!, kind: 'device' }, 50 + index),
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
    installationDate: installed(index),
    description: '',
    metaData: PARTNERS[vehicle.name] ?? '',
    status: 'A',
    ownerId: FLEET_OWNER,
  };
}

/** Parents follow the bus at whose stop their child boards. */
const parentsOn = (routeId: number | null) =>
  families
    .filter(({ children }) => children.some((child) => child.stopId && child.routeId === routeId))
    .map(({ userId }) => userId);

const daysAgo = (days: number) => new Date(clock.now()).setHours(0, 0, 0, 0) - days * DAY;

/** The fleet got its devices within a year and a half, one after the other. */
const installed = (index: number) => daysAgo(540 - index * 9) + 10 * HOUR;

/** Battery packs speak a protocol of their own, phones none. */
function protocolOf(vehicle: WorldVehicle): string {
  if (vehicle.kind === 'raft') {
    return 'orlix';
  }
  return vehicle.kind === 'mobile' ? '' : PROTOCOLS[vehicle.id % PROTOCOLS.length]!;
}

export function ownedBy({ userId }: UserRow): Ownership {
  return { ownerId: userId, allottedAt: clock.now(), sharedWith: [] };
}

export function vehiclesOf(user: UserRow): VehicleRow[] {
  const family = familyOf(user);
  return vehicles
    .all()
    .filter(
      ({ ownership: { ownerId, sharedWith } }) =>
        family.has(ownerId) || sharedWith.includes(user.userId),
    );
}

export function ownVehicle(user: UserRow, id: unknown): VehicleRow {
  return (
    vehiclesOf(user).find(({ vehicleId }) => vehicleId === Number(id)) ?? refuse('No such vehicle')
  );
}

/** A device in a vehicle is seen by everybody who sees the vehicle. */
export function devicesOf(user: UserRow): DeviceRow[] {
  const family = familyOf(user);
  const carriers = new Set(vehicles.all().map(({ deviceId }) => deviceId));
  const seen = new Set(vehiclesOf(user).map(({ deviceId }) => deviceId));
  return devices
    .all()
    .filter(({ deviceId, ownerId }) =>
      carriers.has(deviceId) ? seen.has(deviceId) : family.has(ownerId),
    );
}

export function ownDevice(user: UserRow, id: unknown): DeviceRow {
  return (
    devicesOf(user).find(({ deviceId }) => deviceId === Number(id)) ?? refuse('No such device')
  );
}

/** The moving thing that carries this device. */
export function carrierOf(deviceId: unknown): WorldVehicle | undefined {
  const id = Number(deviceId);
  const carrier = driven.find((vehicle) => vehicle.deviceId && vehicle.deviceId === id);
  if (carrier || !devices.find(id)?.mountedAt) return carrier;
  return newcomers[id % newcomers.length];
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

export function vehicleRecord(vehicle: VehicleRow): VehicleRecord {
  const device = devices.find(vehicle.deviceId);
  return {
    ...vehicle,
    equipmentType: device?.equipmentType ?? '',
    metaData: device?.metaData ?? '',
    ll: positionOf(vehicle.deviceId),
  };
}
