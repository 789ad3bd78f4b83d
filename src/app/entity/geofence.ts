import type { Id } from './values';

export interface GeofenceRecord {
  geofenceid?: Id;
  name?: string;
  description?: string;
  /** Sent as an object, answered as JSON text. */
  polygon?: GeofenceShape | string;
  status?: string;
  geofenceType?: 'alert' | 'parking';
  /** On parking fences only. */
  deviceId?: Id;
  /** On parking fences only. */
  autoParking?: boolean;
  routeId?: Id;
  /** Position of the stop that this circle surrounds, from 1. */
  stoppageTimeId?: number;
}

export interface GeofenceShape {
  type: 'polygon' | 'circle' | 'rectangle';
  /** Rings of [latitude, longitude]; only the first ring is used. */
  coordinates: [latitude: number, longitude: number][][];
  /** Metres; circles only. */
  radius?: string;
  /** Answered only: set on the fences of a route. */
  routeId?: Id | null;
  /** Answered only: the stop's position, from 1. */
  priorityId?: number;
}

/** Fastens a fence to a device, or names the fence to take off it. */
export interface DeviceGeofence {
  deviceid: Id;
  geofenceid: Id | Id[];
  description?: string;
  status?: string;
}

/** A place from which the fence editor starts. */
export interface MapLocation {
  key: string;
  label: string;
  latitude: number;
  longitude: number;
}

/** A stored fence as the map draws it. */
export interface GeofenceOverlay {
  type: GeofenceShape['type'];
  /** The corners of a polygon; the centre of a circle. */
  paths?: { lat: number; lng: number }[];
  /** Metres. */
  radius?: number;
  bounds?: { north: number; south: number; east: number; west: number };
}
