/*
 * Takes routes and fences through their life on a running server, and asks the crossings function
 * directly. The first two tests go through the API with one login; where the API can't show that a
 * fence is gone, they look into the fences table, which server and test share in one process.
 */
import type { FastifyInstance } from 'fastify';
import { afterAll, beforeAll, expect, it, vi } from 'vitest';
import type { GeofenceRecord, RouteRecord } from '../src/app/entity';
import { busRoutes, fixes, journeys, vehicles } from './world';
import { createServer } from './server';
import { crossings, fences } from './geofences';

let app: FastifyInstance;
let token: string;

beforeAll(async () => {
  vi.spyOn(console, 'log').mockReturnValue();
  app = await createServer();
  const login = { userId: 'meera', password: 'fleet-demo', loginUsing: 'username' };
  const answer = await app.inject({ method: 'POST', url: '/iam/prod/session/login', body: login });
  token = answer.json().data;
});
afterAll(() => app.close());

/**
 * Gives back the code as well as the data, as one test expects a refusal.
 */
async function call<T>(method: 'GET' | 'POST' | 'PUT' | 'DELETE', path: string, body?: object) {
  const headers = { 'auth-token': token };
  const answer = await app.inject({ method, url: `/api/prod/${path}`, headers, body });
  return answer.json() as { code: number; data: T };
}

it('keeps a route with its fences, its times and its bus, and takes them away with it', async () => {
  const [{ vehicleId }] = busRoutes;
  const stops = ['Alpha', 'Beta'].map((name, i) => ({
    name,
    latitude: 28.4 + i / 10,
    longitude: 77,
  }));
  const route = { routeName: 'Test', stoppagePoints: stops };
  const { data: routeId } = await call<number>('POST', 'route/addroute', route);
  // Later properties win, so an entry can add to the defaults or replace them.
  const fence = (geofence: object) => ({ name: 'f', status: 'A', routeId, ...geofence });
  const circle = { type: 'circle', coordinates: [[[28.4, 77]]], radius: '200' };
  const polygon = { type: 'polygon', coordinates: [[[28.4, 77], [28.5, 77], [28.5, 77.1]]] }; // prettier-ignore
  const batch = [fence({ polygon: circle, stoppageTimeId: 1 }), fence({ polygon })];
  // Sends the same batch twice. If the second were added to the first, four fences would come back
  // below instead of two.
  for (const method of ['POST', 'PUT'] as const) {
    await call(method, 'geofences/batch', { geofenceData: batch });
  }
  const stored = await call<GeofenceRecord[]>('GET', `route/${routeId}/geofence`);
  // The polygon travels as JSON text. The circle was sent with a stoppageTimeId of 1 and comes
  // back with that as its priorityId; the corridor had none and gets none.
  expect(stored.data.map(({ polygon }) => JSON.parse(polygon as string))).toEqual([
    { ...circle, routeId, priorityId: 1 },
    { ...polygon, routeId },
  ]);

  // One row per stop, numbered from 1, as the service finds a stop by its place in the route.
  const times = (shift: string, from: string) =>
    stops.map((_, i) => {
      const metaData = { loadingReciept: '', weight: '', rate: '', advanceGiven: '', shift };
      return { priorityId: i + 1, routeId, stoppageTime: '07:30', from, to: '08:00', metaData };
    });
  await call('POST', 'route/stoppage/time', times('Morning', '07:00'));
  // Saved after the morning, so the list of all routes must tell the evening's times.
  await call('POST', 'route/stoppage/time', times('Evening', '15:00'));
  const { data: all } = await call<object[][]>('GET', 'route/all');
  expect(all[0]![1]).toMatchObject({ stoppageName: 'Beta', from: '15:00' });

  await call('POST', `vehicles/${vehicleId}/route/mapping`, {
    mapRouteIds: [`${routeId}`],
    unMapRouteIds: [],
  });
  // Asks the server anew at each call, so the same check serves before and after the removal.
  const mapped = async () =>
    (await call<RouteRecord[]>('GET', `vehicles/${vehicleId}/route`)).data.map(
      ({ routeName }) => routeName,
    );
  expect(await mapped()).toContain('Test');
  await call('DELETE', `route/${routeId}`);
  expect(await mapped()).not.toContain('Test');
  // The route itself is no longer found, so the question is refused before any fence is looked
  // for.
  expect((await call('GET', `route/${routeId}/geofence`)).code).toBe(400);
  // Read from the table, as the API no longer answers for this route.
  expect(fences.all().filter((fence) => fence.routeId === routeId)).toEqual([]);
});

it('takes a parking fence away with its alert, and gives it a name that the fence form takes', async () => {
  const [{ deviceId }] = vehicles;
  // Has an underscore and is too long, so the name must be both cleaned and cut.
  const vehicleName = 'School_Bus of the Lakeview Public School';
  const parking = { deviceId, vehicleName, latitude: 28.4, longitude: 77 };
  const attached = async () => {
    const { data } = await call<GeofenceRecord[]>('GET', `devices/${deviceId}/geofences`);
    return data.filter(({ geofenceType }) => geofenceType === 'parking');
  };
  await call('POST', 'geofences/parking', parking);
  const [{ name, geofenceid }] = await attached();
  // The pattern allows 19 to 25 characters, without the underscore and without a space at the end.
  expect(name).toMatch(/^Parking School Bus[a-zA-Z0-9 ]{0,6}[a-zA-Z0-9]$/);
  await call('DELETE', `devices/${deviceId}/geofences/${geofenceid}`);
  expect(await attached()).toEqual([]);
  expect(fences.find(geofenceid)).toBeUndefined();
});

it('notices a vehicle that drives through a fence which is assigned to it', () => {
  const [{ id, deviceId }] = vehicles;
  const now = Date.now();
  // Looks through the last three days, at 864e5 ms each, for a trip of more than 3 km.
  const { start, end } = journeys(id, now - 3 * 864e5, now).find(({ km }) => km > 3)!;
  const way = fixes(id, start, end);
  // The fix in the middle of the trip becomes the centre of the fence, so the vehicle is sure to
  // have been inside.
  const { latitude, longitude } = way[Math.floor(way.length / 2)]!;
  const place = { type: 'circle' as const, coordinates: [[[latitude, longitude]]], radius: '80' };
  const fence = { name: 'Half way', polygon: place, userId: 1, alertDeviceIds: [deviceId] };
  // Added to the table directly, without the id that a stored row has; the table gives it one.
  fences.add(fence as never);
  const [first, second] = crossings(deviceId, way).filter((one) => one.fence === 'Half way');
  expect([first.isIn, second.isIn]).toEqual([true, false]);
  // The same way under another device id must give nothing, as the fence is assigned to the first
  // device alone.
  expect(crossings(deviceId + 1, way).some((one) => one.fence === 'Half way')).toBe(false);
});
