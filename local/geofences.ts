/*
 * Keeps the fences of users and devices, serves requests to draw, change and attach them, and
 * finds where a device's way crosses them. A device is tied to a fence either as its deviceId, as
 * parking fences are, or through alertDeviceIds, and isAttached accepts both. Shapes stay objects
 * in the table, where holds tests points against them, and become text only in fenceRecord on the
 * way out. Coordinates are pairs of latitude and longitude, in that order.
 */
import type { GeofenceRecord, GeofenceShape } from '../src/app/entity';
import { nothing, refuse } from './core/answers';
import {
  anyText,
  flag,
  latitude,
  listOf,
  longitude,
  number,
  oneOf,
  optional,
  read,
  text,
} from './core/fields';
import type { Domain } from './core/services';
import { page, Table } from './core/table';
import { devicesOf, ownDevice, positionOf } from './fleet';
import { routeFences } from './route-fences';
import type { UserRow } from './users';
import { places, vehicles as driven, type Place, type Point } from './world';

export interface FenceRow extends GeofenceRecord {
  geofenceid: number;
  polygon: GeofenceShape;
  userId: number;
  /** The devices whose coming and going it reports. */
  alertDeviceIds: number[];
}

const PARKING_RADIUS = 100;
const METRES_PER_DEGREE = 111_320;

/**
 * Ids start at 1 for places, 101 for parking and 1001 for routes, while the table numbers added
 * fences from above 5000. Shapes vary with the index: the second place gets a rectangle of 260 by
 * 180 metres, the third a circle of 250.
 */
export const fences = new Table<FenceRow, 'geofenceid'>('geofenceid', () => [
  ...fencedPlaces().map((place, index): FenceRow => ({
    geofenceid: index + 1,
    name: fenceName(place.name),
    description: place.address,
    polygon: index % 3 === 1 ? rectangle(place, 260, 180) : circle(place, 150 + 50 * (index % 4)),
    status: 'A',
    geofenceType: 'alert',
    userId: 1,
    alertDeviceIds: index < 3 ? driven.map(({ deviceId }) => deviceId).filter(Boolean) : [],
  })),
  ...driven
    .filter(({ habit }) => habit === 'parked')
    .slice(0, 4)
    .flatMap(({ deviceId, name }, index) => {
      // A parked vehicle without a position gets no fence, and its id is left out.
      const position = positionOf(deviceId);
      const fence = position && parkingFence(1, deviceId, name, position, index === 0);
      return fence ? [{ ...fence, geofenceid: 101 + index }] : [];
    }),
  ...routeFences.map((fence, index) => ({
    ...fence,
    geofenceid: 1001 + index,
    userId: 1,
    alertDeviceIds: [],
  })),
]);

/** Two places of each kind that a fleet cares about. */
function fencedPlaces(): Place[] {
  return ['depot', 'school', 'station', 'warehouse', 'hospital', 'factory'].flatMap((kind) =>
    places.filter((place) => place.kind === kind).slice(0, 2),
  );
}

/** Letters, digits and blanks, 25 at most: others can't be saved again. */
const fenceName = (text: string) => text.replace(/[\W_]/g, ' ').slice(0, 25).trim();

const DETAILS = {
  name: text,
  description: anyText,
  geofenceType: oneOf('alert', 'parking'),
};

const PLACE = { latitude, longitude, deviceId: number };

export const geofenceOperations: Domain = ({ api }) => {
  api.get('geofences', ({ user, query }) => {
    // Sorting before paging keeps the order the same across pages. It is done on the new array
    // from fencesOf, so the table's own order stays.
    const byName = fencesOf(user).sort((a, b) => (a.name ?? '').localeCompare(b.name ?? ''));
    const found = page(query, byName, ({ name, description }) => [name, description]);
    return { ...found, records: found.records.map(fenceRecord) };
  });

  api.get('geofences/:id', ({ user, params }) => fenceRecord(ownFence(user, params['id'])));

  api.post('geofences', 'ADMIN', ({ user, body }) => {
    fences.add({
      ...read(body, DETAILS),
      polygon: shapeOf(body),
      status: 'A',
      userId: user.userId,
      alertDeviceIds: [],
    });
  });

  api.put('geofences/:id', 'ADMIN', ({ user, params, body }) => {
    const fence = ownFence(user, params['id']);
    // Both reads finish before anything is assigned, so a refused shape leaves the old fence
    // whole.
    Object.assign(fence, read(body, DETAILS), { polygon: shapeOf(body) });
  });

  api.delete('geofences/:id', 'ADMIN', ({ user, params }) => {
    fences.remove(ownFence(user, params['id']).geofenceid);
  });

  api.post('geofences/parking', 'PARKING_GEOFENCE', ({ user, body }) => {
    const { deviceId, ...place } = read(body, PLACE);
    const { vehicleName } = read(body, { vehicleName: text });
    // Called only for its refusal, which has to come before the present parking fence is removed.
    ownDevice(user, deviceId);
    removeParkingFence(deviceId);
    fences.add(parkingFence(user.userId, deviceId, vehicleName, place, false));
  });

  api.post('geofences/parking/disable', 'PARKING_GEOFENCE', ({ user, body }) => {
    const { deviceId } = read(body, PLACE);
    removeParkingFence(ownDevice(user, deviceId).deviceId);
  });

  api.post('geofences/parking/updateautoparking', 'AUTOPARKING_GEOFENCE', ({ user, body }) => {
    const change = read(body, { deviceId: number, vehicleName: text, autoParking: flag });
    const { deviceId } = ownDevice(user, change.deviceId);
    const fence = parkingFenceOf(deviceId);
    // A fence that exists only has its flag changed and stays where it was drawn, even when the
    // flag goes off. Without one, switching on draws a fence around the device's present position,
    // and switching off does nothing.
    if (fence) {
      fence.autoParking = change.autoParking;
    } else if (change.autoParking) {
      const place = positionOf(deviceId) ?? refuse('This device has not sent a position yet');
      fences.add(parkingFence(user.userId, deviceId, change.vehicleName, place, true));
    }
  });

  api.get('devices/:id/geofences', ({ user, params }) => {
    const { deviceId } = ownDevice(user, params['id']);
    const attached = fencesOf(user).filter((fence) => isAttached(fence, deviceId));
    return attached.length ? attached.map(fenceRecord) : nothing();
  });

  api.post('devices/:id/geofences', 'ROUTE_GEOFENCE', ({ user, params, body }) => {
    const { deviceId } = ownDevice(user, params['id']);
    const wanted = (body as { geofenceid?: unknown } | undefined)?.geofenceid;
    // Takes one id or a list of them: 7 becomes [7], and [7, 8] stays as it is.
    const ids = listOf(number)([wanted].flat());
    // All the fences are looked up before the first is changed, so one unknown id refuses the
    // request with nothing attached.
    for (const { alertDeviceIds } of ids.map((id) => ownFence(user, id))) {
      if (!alertDeviceIds.includes(deviceId)) {
        alertDeviceIds.push(deviceId);
      }
    }
  });

  api.delete('devices/:id/geofences/:geofenceId', 'ROUTE_GEOFENCE', ({ user, params }) => {
    const { deviceId } = ownDevice(user, params['id']);
    const fence = ownFence(user, params['geofenceId']);
    // A parking fence exists for its device alone, so detaching the device deletes it. Other
    // fences stay and only lose their ties to the device.
    if (fence === parkingFenceOf(deviceId)) removeParkingFence(deviceId);
    // It was one until somebody changed its type.
    if (fence.deviceId === deviceId) delete fence.deviceId;
    fence.alertDeviceIds = fence.alertDeviceIds.filter((id) => id !== deviceId);
  });
};

/** Where on its way a device comes into one of its fences, or leaves it. */
export function crossings<P extends Point>(deviceId: number, way: P[]) {
  return fences
    .all()
    .filter((fence) => isAttached(fence, deviceId))
    .flatMap(({ name, polygon }) => {
      const inside = way.map((point) => holds(polygon, point));
      // Compares each point with the one before. Outside, inside, inside, outside gives an entry
      // at the second point and an exit at the fourth. The first point has nothing before it, so a
      // way that begins inside reports no entry.
      return way.flatMap((point, i) =>
        i && inside[i] !== inside[i - 1] ? [{ fence: name, isIn: inside[i], point }] : [],
      );
    });
}

const isAttached = (fence: FenceRow, deviceId: number) =>
  fence.deviceId === deviceId || fence.alertDeviceIds.includes(deviceId);

/**
 * A user sees the fences they made and those whose deviceId is a device they see. Being listed in
 * alertDeviceIds doesn't make a fence visible. A fence without a deviceId gives NaN here, which
 * matches no device.
 */
function fencesOf(user: UserRow): FenceRow[] {
  const owned = new Set(devicesOf(user).map(({ deviceId }) => deviceId));
  return fences
    .all()
    .filter(({ userId, deviceId }) => userId === user.userId || owned.has(Number(deviceId)));
}

function ownFence(user: UserRow, id: unknown): FenceRow {
  return (
    fencesOf(user).find(({ geofenceid }) => geofenceid === Number(id)) ?? refuse('No such fence')
  );
}

export function fenceRecord(fence: FenceRow): GeofenceRecord {
  // Copies the row, so that the table keeps its shape as an object for holds.
  return { ...fence, polygon: JSON.stringify(fence.polygon) };
}

function parkingFenceOf(deviceId: number): FenceRow | undefined {
  return fences
    .all()
    .find((fence) => fence.geofenceType === 'parking' && fence.deviceId === deviceId);
}

function removeParkingFence(deviceId: number): void {
  // Without a parking fence the id is undefined, which the table turns into NaN, and nothing is
  // removed.
  fences.remove(parkingFenceOf(deviceId)?.geofenceid);
}

function parkingFence(
  userId: number,
  deviceId: number,
  vehicleName: string,
  place: { latitude: number | string; longitude: number | string },
  autoParking: boolean,
): Omit<FenceRow, 'geofenceid'> {
  // Positions of devices carry their coordinates as text, while the shape needs numbers.
  const centre = { latitude: Number(place.latitude), longitude: Number(place.longitude) };
  return {
    name: fenceName(`Parking ${vehicleName}`),
    description: '',
    polygon: circle(centre, PARKING_RADIUS),
    status: 'A',
    geofenceType: 'parking',
    deviceId,
    autoParking,
    userId,
    alertDeviceIds: [],
  };
}

export function shapeOf(body: unknown): GeofenceShape {
  const shape = read((body as { polygon?: unknown } | undefined)?.polygon, {
    type: oneOf('polygon', 'circle', 'rectangle'),
    coordinates: listOf(listOf(listOf(number))),
    radius: optional(text),
  });
  // The fewest points that make each shape: a circle has just its centre. Only the first ring is
  // counted, which is also the only one that holds looks at; a missing ring counts as 0.
  const corners = { circle: 1, rectangle: 4, polygon: 3 }[shape.type];
  if ((shape.coordinates[0]?.length ?? 0) < corners) {
    refuse('Please draw the fence');
  }
  return shape as GeofenceShape;
}

function circle({ latitude: lat, longitude: lng }: Point, radius: number): GeofenceShape {
  return { type: 'circle', coordinates: [[[lat, lng]]], radius: `${radius}` };
}

function rectangle(
  { latitude: lat, longitude: lng }: Point,
  width: number,
  height: number,
): GeofenceShape {
  const up = height / 2 / METRES_PER_DEGREE;
  // A degree of longitude shrinks with the cosine of the latitude. Half of 260 metres is about
  // 0.00117 degrees at the equator and 0.00234 at latitude 60, where the cosine is 0.5.
  const right = width / 2 / (METRES_PER_DEGREE * Math.cos((lat * Math.PI) / 180));
  const [north, south, west, east] = [lat + up, lat - up, lng - right, lng + right];
  // The first corner comes again at the end to close the ring. The edge between the two equal
  // points crosses nothing in holds.
  const corners: [number, number][] = [
    [north, west],
    [north, east],
    [south, east],
    [south, west],
    [north, west],
  ];
  return { type: 'rectangle', coordinates: [corners] };
}

function holds(
  { type, coordinates, radius }: GeofenceShape,
  { latitude, longitude }: Point,
): boolean {
  const ring = coordinates[0] ?? [];
  if (type === 'circle') {
    const [lat, lng] = ring[0]!;
    const up = (latitude - lat) * METRES_PER_DEGREE;
    const right = (longitude - lng) * METRES_PER_DEGREE * Math.cos((lat * Math.PI) / 180);
    // A point exactly on the circle counts as inside.
    return Math.hypot(up, right) <= Number(radius);
  }
  // Inside, a line to the east crosses the edge an odd number of times.
  return ring.reduce((inside, [lat, lng], index) => {
    // The remainder joins the last point to the first, so a ring that isn't closed works too.
    const [lat2, lng2] = ring[(index + 1) % ring.length]!;
    // The first condition is false for an edge along one latitude, which keeps the division below
    // from dividing by zero. In a square from 0 to 2 both ways, the point 1, 1 has only the
    // eastern edge ahead of it and is inside; from longitude -1 it would cross two edges and be
    // outside.
    const crosses =
      lat > latitude !== lat2 > latitude &&
      longitude < ((lng2 - lng) * (latitude - lat)) / (lat2 - lat) + lng;
    return crosses ? !inside : inside;
  }, false);
}
