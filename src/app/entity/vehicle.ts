import type { BatteryLastData } from './broker';
import type { EpochMs, Id, NumberText } from './values';

/** A vehicle with the last position of its device. */
export interface VehicleRecord {
  vehicleId?: Id;
  vehicleDisplayName?: string;
  vehicleNumber?: string;
  vehicleDescription?: string;
  vehicleManfacturer?: string;
  vehicleModel?: string;
  vehicleType?: string;
  status?: string;
  /** The tracking device; null or absent when none is mapped. */
  deviceId?: number | null;
  /** Icon family; empty or "device" stands for a plain car. */
  equipmentType?: string;
  /** JSON text. */
  metaData?: string;
  /** Absent when the device never reported. */
  ll?: LastLocation;
  /** Kept by the client only. */
  batteryLastData?: BatteryLastData;
}

/** A device's last position, also the message of the live location topic. */
export interface LastLocation {
  latitude: NumberText;
  longitude: NumberText;
  /** Degrees clockwise from north. */
  course?: NumberText;
  /** Knots, whatever the name says. */
  speedKPH?: NumberText;
  deviceTime?: EpochMs;
  serverTime?: EpochMs;
  /** In the single last position of a vehicle only. */
  timestamp?: EpochMs;
  /** Per cent. */
  battery?: NumberText;
  altitude?: NumberText;
  rpm?: NumberText;
  /** Volts. */
  voltage?: NumberText;
  /** "true" or "false". */
  ignition?: string;
  protocol?: string;
  /** Kept by the client only: the address looked up for this position. */
  address?: string;
}

/** A created vehicle. */
export interface NewVehicle {
  vehicelId: Id;
}

export interface VehicleDeviceMapping {
  vehicleId: Id;
  deviceId: Id;
  mappingStartDate: EpochMs;
}

export interface VehicleShare {
  fromUserId: string;
  toUserIds: Id[];
  vehicleIds: string[];
}

export interface VehicleShift {
  fromUserId: string;
  toUserId: string;
  vehicleIds: string[];
}

export interface VehicleUnshare {
  fromUserId: string;
  vehicleIds: string[];
}

export interface VehicleRouteChange {
  unMapRouteIds: string[];
  mapRouteIds: string[];
}

export interface LiveTrackingStatus {
  /** False: the vehicle has no active route. */
  isLiveTracking: boolean;
}

export interface MasterDataItem {
  label: string;
  value: string;
}
