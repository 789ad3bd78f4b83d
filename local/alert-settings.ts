/*
 * Keeps the alert settings of devices in a table and answers the requests that read, create and
 * change them. Each handler first passes the id from the path through ownDevice together with the
 * user, and then looks for the row of that device. A device has at most one row: creating is
 * refused if there is one, and changing needs one. What the body holds goes through validSettings
 * before it reaches the table.
 */
import type { AlertTemplate } from '../src/app/entity';
import { nothing, refuse } from './core/answers';
import { flag, number, oneOf, optional, read } from './core/fields';
import type { Domain } from './core/services';
import { Table } from './core/table';
import { ownDevice } from './fleet';
import { vehicles as driven } from './world';

interface AlertSettingsRow extends Omit<AlertTemplate, 'id'> {
  id: number;
  deviceId: number;
}

/**
 * Defaults for a device without a row. They also fill the fields that a new row's request leaves
 * out.
 */
const UNSET = {
  notificationType: 'NO_ALERT',
  notifyDeviceDisconnect: false,
  notifyGeofence: false,
  notifySos: false,
  notifySpeed: false,
  notifyIgnition: false,
  notifyLocation: false,
  notifyEta: false,
  speedLimit: 60,
  locationUpdateLimit: 15,
};

/**
 * The index counts after the filter, so ids run from 1 without gaps. The first vehicle with a
 * device has index 0, gets id 1 and has speed alerts on, the second has them off.
 */
const settings = new Table<AlertSettingsRow, 'id'>('id', () =>
  driven
    .filter(({ deviceId }) => deviceId)
    .map(({ deviceId, kind, habit, name }, index) => ({
      ...UNSET,
      id: index + 1,
      deviceId,
      notificationType: 'PUSH',
      notifyDeviceDisconnect: true,
      notifyGeofence: kind === 'bus' && index % 2 === 0,
      notifySpeed: index % 2 === 0,
      notifyIgnition: habit === 'parked' || name === 'Day Haul 1',
      speedLimit: kind === 'truck' ? 80 : 60,
    })),
);

const CHANNELS = [
  'NO_ALERT',
  'ALL',
  'SMS',
  'EMAIL',
  'PUSH',
  'SMS_AND_EMAIL',
  'EMAIL_AND_PUSH',
  'PUSH_AND_SMS',
] as const;

const SETTINGS = {
  notificationType: oneOf(...CHANNELS),
  notifyDeviceDisconnect: flag,
  notifyGeofence: flag,
  notifySos: flag,
  notifySpeed: flag,
  notifyIgnition: flag,
  notifyLocation: flag,
  notifyEta: flag,
  speedLimit: optional(number),
  locationUpdateLimit: optional(number),
};

export function alertSettingsOf(deviceId: number): Omit<AlertTemplate, 'id'> {
  return rowOf(deviceId) ?? UNSET;
}

/**
 * The put handler changes the returned row in place, so this has to give out the stored row and
 * not a copy.
 */
function rowOf(deviceId: number): AlertSettingsRow | undefined {
  return settings.all().find((row) => row.deviceId === deviceId);
}

export const alertSettingsOperations: Domain = ({ api }) => {
  api.get('devices/:id/alert', ({ user, params }) => {
    const row = rowOf(ownDevice(user, params['id']).deviceId);
    return row ? { records: [row] } : nothing();
  });

  api.post('devices/:id/alert', 'FETCH_DEVICE_ALERT_PREFERENCES', ({ user, params, body }) => {
    const { deviceId } = ownDevice(user, params['id']);
    if (rowOf(deviceId)) {
      refuse('This device has alert settings already');
    }
    settings.add({ ...UNSET, ...validSettings(body), deviceId });
  });

  api.put(
    'devices/:id/alert/:alert',
    'FETCH_DEVICE_ALERT_PREFERENCES',
    ({ user, params, body }) => {
      const row = rowOf(ownDevice(user, params['id']).deviceId);
      // The id in the path is text, hence Number. It has to name the row of this very device.
      if (!row || row.id !== Number(params['alert'])) {
        return refuse('No such alert settings');
      }
      Object.assign(row, validSettings(body));
      return undefined;
    },
  );
};

function validSettings(body: unknown): Partial<AlertTemplate> {
  const given = read(body, SETTINGS);
  // Both ends are allowed: 50 and 150 pass, 49 and 151 are refused. A missing limit is not
  // checked.
  if (given.speedLimit !== undefined && (given.speedLimit < 50 || given.speedLimit > 150)) {
    refuse('The speed limit lies between 50 and 150 km/h');
  }
  // Drops limits that were not given. Left in as undefined, they would overwrite the stored value
  // or the default of 60.
  return Object.fromEntries(Object.entries(given).filter(([, value]) => value !== undefined));
}
