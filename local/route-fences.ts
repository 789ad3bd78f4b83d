/*
 * Builds the fences of the bus routes once, when the module loads. For each route fencesOf makes a
 * circle per stop, then asks for directions through the stops and widens that road to a polygon.
 */
import type { GeofenceRecord, GeofenceShape } from '../src/app/entity';
import { corridorAround } from '../src/app/modules/geofence/corridor';
import { busRoutes, directions, type BusRoute } from './world';

const STOP_RADIUS = 200;
const short = (degrees: number) => Number(degrees.toFixed(6));

/** A circle around each stop of the town's bus routes, and a corridor around each road. */
export const routeFences: (GeofenceRecord & { polygon: GeofenceShape })[] =
  busRoutes.flatMap(fencesOf);

function fencesOf({ id: routeId, stops }: BusRoute) {
  const fence = (name: string, description: string, polygon: GeofenceShape) => ({
    name: `${name} route geofence`,
    description,
    polygon: { ...polygon, routeId },
    status: 'A',
    geofenceType: 'alert' as const,
    routeId,
  });
  // Names and priorities count from 1 in the order of travel, so the first stop of route 3 gives
  // "3_1 route geofence".
  const circles = stops.map(({ name, latitude, longitude }, index) =>
    fence(`${routeId}_${index + 1}`, name, {
      type: 'circle',
      coordinates: [[[latitude, longitude]]],
      radius: `${STOP_RADIUS}`,
      priorityId: index + 1,
    }),
  );
  // First stop, stops on the way and last stop become origin, waypoints and destination. A route
  // needs two stops at least, or there is no destination.
  const [first, ...more] = stops.map(({ latitude, longitude }) => `${latitude},${longitude}`);
  const road = directions(first!, more.slice(0, -1), more.at(-1)!).routes[0]!.overview_path;
  const ring = corridorAround(road).map(({ lat, lng }): [number, number] => [
    short(lat),
    short(lng),
  ]);
  const ends = `${stops[0]!.name} to ${stops.at(-1)!.name}`;
  return [...circles, fence(`${routeId}`, ends, { type: 'polygon', coordinates: [ring] })];
}
