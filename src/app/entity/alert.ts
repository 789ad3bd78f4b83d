import type { EpochMs, Id, NumberText } from './values';

/** A device's alert settings. A stored record may carry more; send it back unchanged. */
export interface AlertTemplate {
  id?: Id;
  notificationType: string;
  notifyDeviceDisconnect: boolean;
  notifyGeofence: boolean;
  notifySos: boolean;
  notifySpeed: boolean;
  notifyIgnition: boolean;
  notifyLocation: boolean;
  notifyEta: boolean;
  /** km/h */
  speedLimit: number;
  /** Minutes. */
  locationUpdateLimit: number;
}

export interface AlertNotificationRecord {
  alertType: string;
  message: string;
  startTime: EpochMs;
  latitude: NumberText;
  longitude: NumberText;
}
