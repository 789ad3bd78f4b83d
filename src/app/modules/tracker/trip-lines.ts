import type { TripRow } from '../../entity';
import { knotsToKmh } from '../../utils';
import { type GeoMap, type Polyline, maps } from '../../../platform/maps';
import { isPlace, toLatLng } from './places';

export interface LinePoint {
  lat: number;
  lng: number;
}

export interface TripRun {
  points: LinePoint[];
  isTooFast: boolean;
}

/**
 * Cuts a trip where it crosses the speed limit. Neighbouring runs share a point, so that the drawn
 * trip has no gaps; a speed at the limit, or none, changes nothing.
 */
export function tripRuns(rows: readonly TripRow[], limitKmh: number): TripRun[] {
  const runs: TripRun[] = [];
  let run: TripRun = { points: [], isTooFast: false };
  for (const [latitude, longitude, , knots] of rows) {
    const point = toLatLng({ latitude, longitude });
    if (!isPlace(point)) continue;
    const speedKmh = knotsToKmh(knots);
    const isTooFast = run.isTooFast ? !(speedKmh < limitKmh) : speedKmh > limitKmh;
    if (isTooFast !== run.isTooFast) {
      if (run.points.length) runs.push(run);
      run = { points: run.points.slice(-1), isTooFast };
    }
    run.points.push(point);
  }
  return run.points.length ? [...runs, run] : runs;
}

/** Draws a trip, red where it was faster than the limit in km/h. */
export function createTripPolyline(
  rows: readonly TripRow[],
  speedLimit: number | null | undefined,
  map: GeoMap,
): Polyline[] {
  return tripRuns(rows, speedLimit ?? NaN).map(({ points, isTooFast }) =>
    arrowLine(points, isTooFast ? '#FF0000' : '#0e518c', map),
  );
}

/** A line with an arrow at its end and more of them along the way. */
export function arrowLine(points: LinePoint[], strokeColor: string, map: GeoMap): Polyline {
  const { FORWARD_CLOSED_ARROW: path } = maps().SymbolPath;
  return new (maps().Polyline)({
    map,
    path: points,
    geodesic: true,
    strokeColor,
    strokeOpacity: 1,
    strokeWeight: 2,
    icons: [{ icon: { path }, offset: '100%', repeat: '100px' }],
  });
}
