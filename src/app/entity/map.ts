import type { EpochMs, Id, NumberText } from './values';

/** A vehicle on the shared map. */
export interface MapMarkerDTO {
  /** A marker with a known id replaces the old one. */
  id?: Id;
  /** Plain text; whoever draws it escapes it. */
  label: string;
  latitude: number;
  longitude: number;
  /** Degrees clockwise from north. */
  course: number;
  /** Knots, whatever the name says. */
  speedKPH: NumberText;
  /** Device time of the position; 0 or absent: none. */
  timestamp?: EpochMs;
  battery?: NumberText;
  /** A value of `Vehicle`. */
  type?: number;
  /** Icon family; absent, empty or "device" stand for "car". */
  equipmentType?: string;
}

export interface MapCenter {
  latitude: number;
  longitude: number;
  zoom?: number;
}

/** The vehicle that is followed live. */
export interface LivePosition {
  latitude: number;
  longitude: number;
  course: number;
  /** Knots. */
  speed: number;
  equipmentType?: string;
  /** Nobody knows the way here from the position before. */
  isAfterGap?: boolean;
}
