import type { EpochMs, Id, NumberText } from './values';

export interface RouteRecord {
  /** Sent only when the route exists. */
  routeId?: Id;
  routeName: string;
  stoppagePoints?: StoppagePoint[];
}

export interface StoppagePoint {
  latitude: NumberText;
  longitude: NumberText;
  name: string;
  /** Position in the route, from 1. */
  priority: number;
  /** Answered only. */
  stoppageId?: Id;
}

/** One stop of a route's schedule; times of day as "HH:mm". */
export interface StoppageTimeRow {
  priorityId: Id;
  routeId: Id;
  /** Answered only. */
  routeName?: string;
  /** Answered only. */
  stoppageName?: string;
  stoppageTime?: string | null;
  from?: string | null;
  to?: string | null;
  metaData?: StoppageMetaData | null;
}

export interface StoppageMetaData {
  loadingReciept?: string;
  weight?: string;
  rate?: string;
  advanceGiven?: string;
  shift?: string;
}

export interface StopArrivalRequest {
  routeIds: Id[];
  /** Midnight of the day. */
  fromDate: EpochMs;
  shift: string;
}

export interface StopArrivals {
  records: RouteStopTimes[];
}

export interface RouteStopTimes {
  routeId: Id;
  routeName: string;
  stoppageTimeModelList: StopArrivalTimes[];
}

export interface StopArrivalTimes {
  address: string;
  /** Scheduled time of day, "HH:mm". */
  stoppageTime: string;
  /** Actual arrival; 0 when there is none. */
  time: EpochMs;
}

/** School users to put on a stop and to take off it. */
export interface UserRouteMapping {
  vehicleId: Id;
  routeId: Id;
  stoppageName: string;
  mapUserIds: Id[];
  unmapUserIds: Id[];
  stoppageId: Id;
}
