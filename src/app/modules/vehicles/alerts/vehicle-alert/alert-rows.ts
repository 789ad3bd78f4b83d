import type { AlertTemplate, RoleKey } from '../../../../entity';

type Flag = Extract<keyof AlertTemplate, `notify${string}`>;

/** A limit that goes with an alert. */
export interface Limit {
  key: 'speedLimit' | 'locationUpdateLimit';
  min: number;
  max: number;
  outside: string;
}

export const SPEED: Limit = {
  key: 'speedLimit',
  min: 50,
  max: 150,
  outside: '*Please enter a number between 50KM/h and 150KM/h',
};
export const INTERVAL: Limit = {
  key: 'locationUpdateLimit',
  min: 10,
  max: 60,
  outside: '*Please enter a number between 10 mins and 60 mins',
};

export interface AlertRow {
  flag: Flag;
  label: string;
  limit?: Limit;
  /** Who may see it; without one everybody who sees the card. */
  role?: RoleKey;
}

export const ALERT_ROWS: readonly AlertRow[] = [
  { flag: 'notifyDeviceDisconnect', label: 'Device Disconnect' },
  { flag: 'notifySos', label: 'SOS' },
  { flag: 'notifySpeed', label: 'Speed (KM/h)', limit: SPEED },
  { flag: 'notifyGeofence', label: 'Geofence' },
  { flag: 'notifyIgnition', label: 'Ignition', role: 'IGNITION_ALERT' },
  { flag: 'notifyEta', label: 'ETA', role: 'ETA_ALERT' },
  { flag: 'notifyLocation', label: 'Location Update', limit: INTERVAL, role: 'LOCATION_ALERT' },
];

export const CHANNELS: readonly [key: string, label: string][] = [
  ['NO_ALERT', 'No Alert'],
  ['ALL', 'All'],
  ['SMS', 'SMS'],
  ['EMAIL', 'E-Mail'],
  ['PUSH', 'Push'],
  ['SMS_AND_EMAIL', 'SMS & E-Mail'],
  ['EMAIL_AND_PUSH', 'E-Mail & Push'],
  ['PUSH_AND_SMS', 'Push & SMS'],
];

/** What a device without settings begins with. */
export const DEFAULTS: AlertTemplate = {
  notificationType: 'NO_ALERT',
  notifyDeviceDisconnect: false,
  notifyGeofence: false,
  notifySos: false,
  notifySpeed: false,
  notifyIgnition: false,
  notifyLocation: false,
  notifyEta: false,
  speedLimit: 120,
  locationUpdateLimit: 15,
};

export function isWithin({ min, max }: Limit, value: number | null): boolean {
  return value !== null && value >= min && value <= max;
}
