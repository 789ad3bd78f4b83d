import { distanceM } from '../../../../platform/maps/embedded/geo';
import type { GeofenceRecord, GeofenceShape, Id } from '../../../entity';
import { isPlace } from '../../tracker/places';
import type { Stop } from './stops';

/** A circle around each stop, in the order of travel, then the corridor around the road. */
export function routeFences(
  routeId: Id,
  stops: readonly { stop: Stop; circle: GeofenceShape }[],
  corridor: GeofenceShape,
): GeofenceRecord[] {
  const circles = stops.map(({ stop, circle }, index): GeofenceRecord => ({
    name: `${routeId}_${index + 1} route geofence`,
    description: stop.name,
    polygon: circle,
    status: 'A',
    routeId,
    geofenceType: 'alert',
    stoppageTimeId: index + 1,
  }));
  const [first, last] = [stops[0], stops[stops.length - 1]];
  return [
    ...circles,
    {
      name: `${routeId} route geofence`,
      description: `${first.stop.name} to ${last.stop.name}`,
      polygon: corridor,
      status: 'A',
      geofenceType: 'alert',
      routeId,
    },
  ];
}

/**
 * The stored fences of a route: the circles by their stop's place in it, counted from 0, and the
 * corridor's outline. None if they were drawn for other stops: then the route was saved, and its
 * fences weren't. `unreadable` hears of each fence that isn't one.
 */
export function readRouteFences(
  routeId: Id,
  stops: readonly Stop[],
  fences: readonly GeofenceRecord[],
  unreadable: (fence: GeofenceRecord) => void,
) {
  const circles = new Map<number, { lat: number; lng: number; radius: number }>();
  let corridor: { lat: number; lng: number }[] | undefined;
  let areOld = false;
  for (const fence of fences) {
    try {
      const shape = JSON.parse(fence.polygon as string) as GeofenceShape | null;
      if (!shape?.routeId || String(shape.routeId) !== String(routeId)) continue;
      const points = shape.coordinates[0].map(([lat, lng]) => ({
        lat: Number(lat),
        lng: Number(lng),
      }));
      const isCircle = shape.type === 'circle';
      if (points.length < (isCircle ? 1 : 2) || !points.every(isPlace)) {
        unreadable(fence);
      } else if (isCircle) {
        const index = Number(shape.priorityId) - 1;
        const circle = { ...points[0], radius: Number(shape.radius) };
        areOld ||= !isAround(stops[index], fence) && !(index === 0 && isIn(circle, stops[0]));
        circles.set(index, circle);
      } else {
        corridor = points;
      }
    } catch {
      unreadable(fence);
    }
  }
  if (areOld) return { circles: new Map<never, never>() };
  // Another stop was added since.
  const isShort = circles.size > 0 && !circles.has(stops.length - 1);
  return { circles, corridor: isShort ? undefined : corridor };
}

/**
 * A circle is described by its stop, whose stored name has its address too. Where it lies says
 * nothing: somebody may have put it where the bus halts.
 */
function isAround(stop: Stop | undefined, fence: GeofenceRecord): boolean {
  const description = fence.description?.trim();
  return !!stop && (!description || `${stop.name} `.startsWith(`${description} `));
}

/** The first stop may be stored under the name of the place that it was before. */
function isIn(circle: { lat: number; lng: number; radius: number }, stop?: Stop): boolean {
  return !!stop && distanceM(stop, circle) < circle.radius;
}
