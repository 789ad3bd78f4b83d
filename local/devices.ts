/*
 * Serves the devices a user may see: listing, reading, adding, changing, deleting, stopping the
 * engine and naming places. Requests for a single device pass through ownDevice first, which
 * refuses what the user can't see. Rows are changed in place in the shared table, so a check that
 * can refuse has to run before the first assignment. Engine commands go on to the vehicle that
 * carries the device.
 */
import { nothing, refuse } from './core/answers';
import { clock } from './core/clock';
import {
  anyText,
  flag,
  instant,
  latitude,
  listOf,
  longitude,
  optional,
  read,
  record,
  text,
} from './core/fields';
import type { Domain } from './core/services';
import { page } from './core/table';
import { releaseEngine, stopEngine } from './driving';
import { carrierOf, devices, devicesOf, ownDevice, vehicles, type DeviceRow } from './fleet';
import type { UserRow } from './users';
import { placeName } from './world';

const DETAILS = {
  name: text,
  imei: text,
  equipmentType: text,
  model: anyText,
  vendorName: text,
  simNumber: text,
  mobileNumber: text,
  description: anyText,
  postLastLocation: anyText,
};

/** Where a partner gets the device's positions, as the device's record marks it. */
const PARTNER_MARKS: Record<string, string> = { redBus: 'RedBus', vibgyor: 'url' };

export const deviceOperations: Domain = ({ api }) => {
  api.get('devices', ({ user, query }) => listed(query, devicesOf(user)));

  api.get('devices/unmapped', ({ user, query }) => {
    // Built from the vehicles of all users, so a device counts as mapped whoever owns the vehicle
    // that carries it.
    const mapped = new Set(vehicles.all().map(({ deviceId }) => deviceId));
    return listed(
      query,
      devicesOf(user).filter(({ deviceId }) => !mapped.has(deviceId)),
    );
  });

  api.get('devices/:id', ({ user, params }) => [ownDevice(user, params['id'])]);

  api.post('devices', 'ADMIN', ({ user, body }) => {
    addDevice(user, body);
  });

  api.put('devices/:id', 'ADMIN', ({ user, params, body }) => {
    const device = ownDevice(user, params['id']);
    const { postLastLocation, ...details } = read(body, DETAILS);
    refuseKnownImei(details.imei, device.deviceId);
    const { installationDate } = read(body, { installationDate: optional(instant) });
    // The row is the one the table holds, so this assignment is the save. The reads and the IMEI
    // check come before it, and a refused request leaves the device as it was.
    Object.assign(device, details, {
      installationDate: installationDate ?? device.installationDate,
      metaData: partnerMark(device.metaData, postLastLocation),
    });
  });

  api.delete('devices/:id', 'ADMIN', ({ user, params }) => {
    const { deviceId } = ownDevice(user, params['id']);
    devices.remove(deviceId);
    // The vehicles stay, but none may keep the id of a device that is gone.
    vehicles
      .all()
      .filter((vehicle) => vehicle.deviceId === deviceId)
      .forEach((vehicle) => (vehicle.deviceId = null));
  });

  api.post('devices/:id/mobilizer', 'IMMOBILIZER', ({ user, params, body }) => {
    const device = ownDevice(user, params['id']);
    const { command } = read(body, { command: record });
    const { engineResume, engineStop } = read(command, { engineResume: flag, engineStop: flag });
    // Equal flags, both true or both false, name no single command.
    if (engineResume === engineStop) {
      refuse('The engine either stops or runs again');
    }
    device.immobilizer = JSON.stringify({ engineResume, engineStop });
    const carrier = carrierOf(device.deviceId);
    // Holds are kept by vehicle, hence the carrier's id and not the device's. A device that
    // nothing carries only stores the command.
    if (carrier && engineStop) stopEngine(carrier.id);
    if (carrier && engineResume) releaseEngine(carrier.id);
  });

  api.post('devices/addressresolver', 'anybody', ({ body }) => {
    const points = listOf(record)(body).map((point) => {
      const at = read(point, { latitude, longitude });
      // The key repeats the coordinates as they were sent, so that the caller finds its own point
      // again: "12.50" and "77.1" give "12.50_77.1". The parsed numbers serve only the lookup of
      // the name.
      return [`${point['latitude']}_${point['longitude']}`, placeName(at.latitude, at.longitude)];
    });
    return points.length ? [Object.fromEntries(points)] : nothing();
  });
};

export function addDevice(user: UserRow, body: unknown): DeviceRow {
  const { postLastLocation, ...details } = read(body, DETAILS);
  refuseKnownImei(details.imei);
  return devices.add({
    ...details,
    installationDate: read(body, { from: optional(instant) }).from ?? clock.now(),
    metaData: partnerMark('', postLastLocation),
    status: 'A',
    ownerId: user.userId,
  });
}

function listed(query: Record<string, string | undefined>, rows: DeviceRow[]) {
  return page(query, rows, (row) => [row.name, row.imei, row.simNumber, row.mobileNumber]);
}

/**
 * Swaps the partner's mark and keeps the other keys. From {"RedBus":"on"}, the partner vibgyor
 * gives {"url":"on"}; a partner without a mark leaves no keys, and so an empty text.
 */
function partnerMark(metaData: string | null | undefined, partner: string): string {
  const kept = JSON.parse(metaData || '{}');
  Object.values(PARTNER_MARKS).forEach((mark) => delete kept[mark]);
  const mark = PARTNER_MARKS[partner];
  const marked = mark ? { ...kept, [mark]: 'on' } : kept;
  return Object.keys(marked).length ? JSON.stringify(marked) : '';
}

/**
 * Compares with the devices of all owners. An edit passes its own id as the exception, or saving
 * an unchanged IMEI would be refused.
 */
function refuseKnownImei(imei: string, except?: number): void {
  if (devices.all().some((other) => other.imei === imei && other.deviceId !== except)) {
    refuse(`There is a device with the IMEI ${imei} already`);
  }
}
