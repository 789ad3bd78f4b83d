import type { EpochMs, Id, NumberText } from './values';

/** The positions of a trip in the order of travel. */
export interface TripTrace<P = TripPoint> {
  data: P[];
  /** The vehicle's speed limit in km/h. */
  speed: number;
}

export interface TripPoint {
  latitude: NumberText;
  longitude: NumberText;
  /** Knots. */
  speed: NumberText;
  time: NumberText;
  dist?: NumberText;
}

/** A position of today's trip, as a list to keep the answer short. */
export type TripRow = [
  latitude: NumberText,
  longitude: NumberText,
  time: EpochMs,
  speedKnots?: NumberText | null,
  distanceKm?: NumberText | null,
  unread1?: unknown,
  unread2?: unknown,
  /** "start" or "stop" at either end of a trip. */
  status?: string | null,
];

/** Asks for the trip of a device on one day. */
export interface CurrentTripRequest {
  uniqueId: Id;
  /** Any time on that day. */
  date: EpochMs;
}

/** Asks for the positions of a device between two times. */
export interface TripWindowRequest {
  uniqueId: Id;
  startTime: NumberText;
  endTime: NumberText;
}
