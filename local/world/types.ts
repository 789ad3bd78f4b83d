import type { FeatureCollection, LineString, Point as GeoPoint, Polygon } from 'geojson';

export interface Point {
  latitude: number;
  longitude: number;
}

/** One report of a vehicle's device. */
export interface Fix extends Point {
  /** Milliseconds since the epoch. */
  time: number;
  speedKnots: number;
  /** Degrees clockwise from north. */
  course: number;
  ignition: boolean;
  odometerKm: number;
}

export type VehicleKind = 'car' | 'bus' | 'truck' | 'mobile' | 'raft' | 'device';

/**
 * What a vehicle is like: most drive, some stand with the engine on, some are parked for days,
 * a silent one stopped reporting days ago, a device may never have reported, or be missing.
 */
export type Habit = 'drives' | 'idles' | 'parked' | 'silent' | 'never' | 'no-device';

export interface WorldVehicle {
  id: number;
  /** 0 when the vehicle has no device. */
  deviceId: number;
  /** The device's IMEI, 15 digits; empty when the vehicle has no device. */
  uniqueId: string;
  name: string;
  plate: string;
  kind: VehicleKind;
  make: string;
  model: string;
  driverId: number | null;
  /** The bus route it serves. */
  routeId: number | null;
  habit: Habit;
}

export interface Driver {
  id: number;
  name: string;
  /** Ten digits. */
  mobile: string;
  rfid: string;
}

/** From setting off until the engine goes off, or until the vehicle stands for long. */
export interface Journey {
  vehicleId: number;
  driverId: number | null;
  start: number;
  /** The time of asking while the journey is under way. */
  end: number;
  over: boolean;
  /** Full addresses. */
  from: string;
  to: string;
  startPoint: Point;
  endPoint: Point;
  km: number;
  maxKnots: number;
  /** Time in it that the vehicle stood with its engine on. */
  idleMs: number;
}

/** The time between two journeys. */
export interface Stop extends Point {
  start: number;
  /** The time of asking while the vehicle still stands. */
  end: number;
  over: boolean;
  /** The full address. */
  place: string;
  /** The engine was left on. */
  ignition: boolean;
}

export type Shift = 'morning' | 'afternoon';

export interface BusStop extends Point {
  id: number;
  name: string;
  address: string;
  /** When the bus is due, minutes after the world's midnight. */
  due: Record<Shift, number>;
}

export interface BusRoute {
  id: number;
  name: string;
  vehicleId: number;
  /** In the order of the morning round, which ends at the last one; the afternoon runs backwards. */
  stops: BusStop[];
}

/** One round of a bus. */
export interface BusRun {
  routeId: number;
  vehicleId: number;
  shift: Shift;
  start: number;
  end: number;
  /** In driving order. `time` is when the bus was there, null while it has not been. */
  arrivals: { stopId: number; due: number; time: number | null }[];
}

export interface Place extends Point {
  id: string;
  name: string;
  address: string;
  kind: string;
}

export interface LatLng {
  lat: number;
  lng: number;
}

/** A distance in metres or a duration in seconds, and how to show it. */
export interface Measure {
  text: string;
  value: number;
}

export interface DirectionsStep {
  /** Plain text. */
  instructions: string;
  distance: Measure;
  duration: Measure;
  start_location: LatLng;
  end_location: LatLng;
}

export interface DirectionsLeg {
  start_address: string;
  end_address: string;
  start_location: LatLng;
  end_location: LatLng;
  distance: Measure;
  duration: Measure;
  steps: DirectionsStep[];
}

export interface DirectionsAnswer {
  status: 'OK' | 'NOT_FOUND' | 'ZERO_RESULTS';
  routes: { overview_path: LatLng[]; legs: DirectionsLeg[] }[];
}

export type TravelMode = 'DRIVING' | 'WALKING';

/** West, south, east, north in degrees, as GeoJSON has it. */
export type BBox = [number, number, number, number];

/**
 * Lines are roads (`highway`, `arterial`, `local`), the railway (`rail`) and the river (`water`);
 * polygons are areas to fill, which come first (`water`, `park`, `built`, `industry`, `campus`);
 * points are labels (`town`, `quarter`, `place`). Skip a class you don't know.
 */
export type RoadClass =
  | 'highway'
  | 'arterial'
  | 'local'
  | 'rail'
  | 'water'
  | 'park'
  | 'built'
  | 'industry'
  | 'campus'
  | 'town'
  | 'quarter'
  | 'place';

export type Roads = FeatureCollection<
  LineString | Polygon | GeoPoint,
  { name: string; class: RoadClass }
>;

/** How fast the fleet gets along, compared with an empty road. */
export type TrafficLevel = 'free' | 'slow' | 'jam';

export type Traffic = FeatureCollection<LineString, { name: string; level: TrafficLevel }>;
