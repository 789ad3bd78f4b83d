/*
 * Keeps the bus routes with their stops, timetables and vehicles, and serves them to the API.
 * Requests find a route through routesOf and ownRoute, which let a user reach the routes of the
 * own family, and a vehicle through ownVehicle. Timetables hang on stop ids, fences on the route
 * id, and the vehicles stand in the route's row. Saving stops must therefore keep their ids, and
 * removing a route must clear its fences and students too.
 */
import type { RouteRecord, StoppageTimeRow } from '../src/app/entity';
import { nothing, refuse } from './core/answers';
import { clock } from './core/clock';
import {
  anyText,
  latitude,
  listOf,
  longitude,
  number,
  optional,
  read,
  record,
  text,
} from './core/fields';
import type { Domain } from './core/services';
import { page, Table } from './core/table';
import { ownVehicle, vehicles } from './fleet';
import { fenceRecord, fences, shapeOf, type FenceRow } from './geofences';
import { leaveRoute } from './school/students';
import { familyOf, type UserRow } from './users';
import { busRoutes, type BusRoute } from './world';

interface Stop {
  stoppageId: number;
  name: string;
  latitude: number;
  longitude: number;
}

/**
 * The timetable of one shift. Its rows go by stop id instead of position, so that they stay with
 * their stops when the order changes.
 */
interface Schedule {
  shift: string;
  from: string;
  to: string;
  /** By the id of the stop. */
  rows: Map<number, Pick<StoppageTimeRow, 'stoppageTime' | 'metaData'>>;
}

export interface RouteRow {
  routeId: number;
  routeName: string;
  /** In the order of travel. */
  stops: Stop[];
  /** One for each shift, the one saved last at the end. */
  schedules: Schedule[];
  vehicleIds: number[];
  /** Until when vehicles served it that don't any more. */
  servedUntil: Map<number, number>;
  userId: number;
}

/**
 * The morning stands last and is thus the timetable shown until another is saved. A route whose
 * vehicle isn't found belongs to user 1.
 */
export const routes = new Table<RouteRow, 'routeId'>('routeId', () =>
  busRoutes.map((route) => ({
    routeId: route.id,
    routeName: route.name,
    stops: route.stops.map(({ id, name, latitude, longitude }) => ({
      stoppageId: id,
      name,
      latitude,
      longitude,
    })),
    schedules: [scheduleOf(route, 'Evening'), scheduleOf(route, 'Morning')],
    vehicleIds: [route.vehicleId],
    servedUntil: new Map(),
    userId: vehicles.find(route.vehicleId)?.ownership.ownerId ?? 1,
  })),
);

/**
 * Counted up before use, so the first new stop gets 5001. The ids of the stops in busRoutes must
 * stay clear of this range.
 */
let lastStopId = 5000;

const ROUTE = { routeId: optional(number), routeName: text, stoppagePoints: listOf(record) };
const STOP = { name: anyText, latitude, longitude };
const CHANGE = { unMapRouteIds: listOf(number), mapRouteIds: listOf(number) };

/**
 * Empty text passes, as a time may be left open. Otherwise two digits are needed on both sides:
 * "07:30" passes, "7:30" and "24:00" don't.
 */
const timeOfDay = (value: unknown) => {
  const time = anyText(value);
  if (time && !/^([01]\d|2[0-3]):[0-5]\d$/.test(time)) throw new Error('must be a time of day');
  return time;
};
const ROW = {
  priorityId: number,
  routeId: number,
  stoppageTime: timeOfDay,
  from: timeOfDay,
  to: timeOfDay,
  metaData: record,
};
const LOAD = {
  loadingReciept: anyText,
  weight: anyText,
  rate: anyText,
  advanceGiven: anyText,
  shift: text,
};

/**
 * Services that change something name the role they need; those that only read leave it to the
 * user's family or vehicles what is found.
 */
export const routeOperations: Domain = ({ api }) => {
  api.get('route', ({ user, query }) => {
    const found = page(query, routesOf(user), ({ routeName }) => [routeName]);
    // Only the rows of the page asked for are turned into records.
    return { ...found, records: found.records.map(routeRecord) };
  });

  api.get('route/all', ({ user }) => {
    const found = routesOf(user);
    return found.length ? found.map(scheduleRows) : nothing();
  });

  api.get('route/:id', ({ user, params }) => [routeRecord(ownRoute(user, params['id']))]);

  api.post('route/addroute', 'STOPPAGE', ({ user, body }) => {
    const { routeId, routeName, stoppagePoints } = read(body, ROUTE);
    const points = stoppagePoints.map((point) => read(point, STOP));
    if (!points.length) refuse('A route needs a stop');
    // Without an id the route is new. With one it must be a route that the user may reach, or the
    // request is refused before anything changes.
    const known = routeId === undefined ? undefined : ownRoute(user, routeId);
    const stops = withIds(points, known?.stops);
    if (known) {
      // Changes the row in place, so timetables, vehicles and owner stay as they are.
      Object.assign(known, { routeName, stops });
      return known.routeId;
    }
    const { userId } = user;
    const unused = { schedules: [], vehicleIds: [], servedUntil: new Map() };
    return routes.add({ routeName, stops, ...unused, userId }).routeId;
  });

  api.delete('route/:id', 'STOPPAGE', ({ user, params }) => {
    // Checks the right to the route before the first removal. The mapping to vehicles needs no
    // step of its own, as it is part of the row.
    const { routeId } = ownRoute(user, params['id']);
    removeFences(routeId);
    routes.remove(routeId);
    leaveRoute(routeId);
  });

  api.get('route/:id/geofence', ({ user, params }) => {
    const found = fencesOfRoute(ownRoute(user, params['id']).routeId);
    return found.length ? found.map(fenceRecord) : nothing();
  });

  api.post('geofences/batch', 'STOPPAGE', ({ user, body }) => replaceFences(user, body));
  api.put('geofences/batch', 'STOPPAGE', ({ user, body }) => replaceFences(user, body));

  api.post('route/stoppage/time', 'STOPPAGE', ({ user, body }) => {
    const rows = listOf(record)(body).map((row) => read(row, ROW));
    // The first row names the route for the whole list. An empty list ends here too: its id is
    // undefined, which matches no route, so the first row can be relied on below.
    const route = ownRoute(user, rows[0]?.routeId);
    const { from, to } = rows[0]!;
    const loads = rows.map(({ metaData }) => read(metaData, LOAD));
    const { shift } = loads[0]!;
    // Replaces the timetable of the same shift and puts the new one last, where scheduleRows
    // looks. The right side is complete before it is assigned, so an unknown stop is refused with
    // the old timetables intact. Priorities count from 1: priority 2 is stops[1].
    route.schedules = [
      ...route.schedules.filter((other) => other.shift !== shift),
      {
        shift,
        from,
        to,
        rows: new Map(
          rows.map(({ priorityId, stoppageTime }, index) => [
            route.stops[priorityId - 1]?.stoppageId ?? refuse('No such stop'),
            { stoppageTime, metaData: loads[index] },
          ]),
        ),
      },
    ];
  });

  api.get('vehicles/:id/route', ({ user, params }) => mappedRoutes(user, params['id']));
  api.get('vehicles/:id/route/mapping', ({ user, params }) => mappedRoutes(user, params['id']));

  api.post('vehicles/:id/route/mapping', 'MAP_UNMAP_ROUTE', ({ user, params, body }) => {
    const { vehicleId } = ownVehicle(user, params['id']);
    const { unMapRouteIds, mapRouteIds } = read(body, CHANGE);
    // The ids are all looked up before the loop begins, so one unknown route refuses the request
    // with nothing changed.
    for (const route of [...unMapRouteIds, ...mapRouteIds].map((id) => ownRoute(user, id))) {
      const others = route.vehicleIds.filter((id) => id !== vehicleId);
      // Mapping wins for a route that stands in both lists.
      const isMapped = mapRouteIds.includes(route.routeId);
      // The list gets shorter only if the vehicle was on the route, so unmapping one that it
      // didn't serve notes no time.
      if (others.length < route.vehicleIds.length) route.servedUntil.set(vehicleId, clock.now());
      route.vehicleIds = isMapped ? [...others, vehicleId] : others;
    }
  });
};

export function routesOf(user: UserRow): RouteRow[] {
  const family = familyOf(user);
  return routes.all().filter(({ userId }) => family.has(userId));
}

/**
 * Turns the id into a number, as it comes as text from the address and as a number from a body. A
 * route of another family is refused like one that doesn't exist.
 */
export function ownRoute(user: UserRow, id: unknown): RouteRow {
  return routesOf(user).find(({ routeId }) => routeId === Number(id)) ?? refuse('No such route');
}

/**
 * Times and students belong to the id of a stop. It keeps that wherever it stands in the route, and
 * is known by its place; the name tells apart those at one place.
 */
function withIds(points: Omit<Stop, 'stoppageId'>[], stops: Stop[] = []): Stop[] {
  type Point = (typeof points)[number];
  // Stops whose id isn't given out yet. Each leaves the set when it is taken, so no two points get
  // the same id.
  const left = new Set(stops);
  const take = (point: Point, keyOf: (point: Point) => string) => {
    const known = [...left].find((stop) => keyOf(stop) === keyOf(point));
    if (known) left.delete(known);
    return known?.stoppageId;
  };
  const placeOf = ({ latitude, longitude }: Point) => `${latitude},${longitude}`;
  // A pass of its own over all points, before any is matched by place alone. Say stops A (id 1)
  // and B (id 2) share a place, and C and A are sent for it: A takes 1 here, then C gets 2. In a
  // single pass C would come first and take 1 from A.
  const unchanged = points.map((point) => take(point, (one) => placeOf(one) + one.name));
  // A stop that was only renamed keeps its id by its place; one that was moved counts as new.
  return points.map((point, index) => ({
    ...point,
    stoppageId: unchanged[index] ?? take(point, placeOf) ?? ++lastStopId,
  }));
}

/**
 * The right is checked on the vehicle, so the search goes over all routes and not just those of
 * the user's family.
 */
function mappedRoutes(user: UserRow, id: unknown): RouteRecord[] {
  const { vehicleId } = ownVehicle(user, id);
  const found = routes.all().filter(({ vehicleIds }) => vehicleIds.includes(vehicleId));
  return found.length ? found.map(routeRecord) : nothing();
}

function routeRecord({ routeId, routeName, stops }: RouteRow): RouteRecord {
  return {
    routeId,
    routeName,
    stoppagePoints: stops.map((stop, index) => ({ ...stop, priority: index + 1 })),
  };
}

/** What was saved last; a route without a timetable has its stops alone. */
function scheduleRows({ routeId, routeName, stops, schedules }: RouteRow): StoppageTimeRow[] {
  // A stop added after the timetable was saved has no row in it: it shows the shift's from and to,
  // but null for its own time.
  const last = schedules.at(-1);
  return stops.map(({ name, stoppageId }, index) => ({
    routeId,
    routeName,
    stoppageName: name,
    priorityId: index + 1,
    from: last?.from ?? null,
    to: last?.to ?? null,
    ...(last?.rows.get(stoppageId) ?? { stoppageTime: null, metaData: null }),
  }));
}

/**
 * Times are minutes since midnight, and the shift reaches 15 minutes beyond the first and last of
 * them. Stops due at 450 and 475 give 435 to 490, that is "07:15" to "08:10".
 */
function scheduleOf({ stops }: BusRoute, shift: 'Morning' | 'Evening'): Schedule {
  const due = stops.map((stop) => stop.due[shift === 'Morning' ? 'morning' : 'afternoon']);
  const metaData = { loadingReciept: '', weight: '', rate: '', advanceGiven: '', shift };
  return {
    shift,
    from: clockText(Math.min(...due) - 15),
    to: clockText(Math.max(...due) + 15),
    rows: new Map(stops.map(({ id }, i) => [id, { stoppageTime: clockText(due[i]!), metaData }])),
  };
}

/**
 * Takes whole minutes from 0 to 1439; beyond that the result is no time of day.
 */
function clockText(minutes: number): string {
  return [Math.floor(minutes / 60), minutes % 60]
    .map((part) => `${part}`.padStart(2, '0'))
    .join(':');
}

/** In the order of travel, as they were drawn. */
const fencesOfRoute = (routeId: number) =>
  fences
    .all()
    .filter((fence) => fence.routeId === routeId)
    .sort((a, b) => a.geofenceid - b.geofenceid);

/**
 * fencesOfRoute gives a list of its own, so removing from the table doesn't disturb the loop.
 */
const removeFences = (routeId: number) =>
  fencesOfRoute(routeId).forEach(({ geofenceid }) => fences.remove(geofenceid));

/** A batch holds all fences of its route. */
function replaceFences(user: UserRow, body: unknown): void {
  const { geofenceData } = read(body, { geofenceData: listOf(record) });
  // Reads and checks the whole batch before the old fences go. A bad shape or a route out of reach
  // then leaves them in place.
  const batch = geofenceData.map((fence): Omit<FenceRow, 'geofenceid'> => {
    const details = { name: text, description: anyText, routeId: number };
    const { routeId, ...names } = read(fence, details);
    // The number sent as stoppageTimeId is kept as the shape's priorityId. If it is missing or 0,
    // the shape has no such field.
    const { stoppageTimeId: priorityId } = read(fence, { stoppageTimeId: optional(number) });
    return {
      ...names,
      polygon: { ...shapeOf(fence), routeId, ...(priorityId ? { priorityId } : {}) },
      status: 'A',
      geofenceType: 'alert',
      routeId: ownRoute(user, routeId).routeId,
      userId: user.userId,
      alertDeviceIds: [],
    };
  });
  // All removals come before the first addition. Done fence by fence, the second of a route would
  // remove the first again. An empty batch names no route and changes nothing.
  batch.forEach(({ routeId }) => removeFences(Number(routeId)));
  batch.forEach((fence) => fences.add(fence));
}
