import type { EpochMs, Id } from './values';

/** A tracking device. */
export interface DeviceRecord {
  deviceId?: Id;
  name?: string;
  imei?: string;
  equipmentType?: string;
  /** The protocol that it speaks. */
  model?: string;
  /** Network operator of its SIM card. */
  vendorName?: string;
  simNumber?: string;
  /** Country code, "-" and ten digits. */
  mobileNumber?: string;
  installationDate?: EpochMs;
  /** The installation date when the device is created. */
  from?: EpochMs;
  description?: string;
  /** JSON text, empty text or null. */
  metaData?: string | null;
  /** JSON text of the engine command that holds; none: the engine may run. */
  immobilizer?: string;
  /** The partner who gets the positions. */
  postLastLocation?: string;
  status?: string;
}

/** One flag is true, the other false. */
export interface EngineCommand {
  engineResume: boolean;
  engineStop: boolean;
}

export interface ShareLinkRequest {
  startDate: EpochMs;
  endDate: EpochMs;
}

export interface GeoPoint {
  latitude: number | string;
  longitude: number | string;
}

/** Addresses by latitude, "_" and longitude. */
export type ResolvedAddress = Record<string, string>;

/** What reverse geocoding answers, as far as it is read. */
export interface GeoLocationGoogle {
  results: { formatted_address: string }[];
}
