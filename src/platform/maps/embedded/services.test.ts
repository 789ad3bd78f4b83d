/*
 * Tests the directions and places calls against a stubbed `fetch`, so no server is needed.
 * `answer` sets the reply and records each requested URL in `sent`, while `route` turns the
 * callback of the directions service into a promise. The tests then compare both what was asked
 * for and what came back.
 */
import type { DirectionsRequest } from '../types';
import { LatLngBounds } from './geo';
import { directionsServiceOf, placesOf, WebServices } from './services';

const services = new WebServices('/maps/services/');
const sent: URL[] = [];

function answer(status: number, body: unknown): void {
  vi.stubGlobal('fetch', async (address: string) => {
    sent.push(new URL(address, 'http://localhost'));
    return new Response(JSON.stringify(body), { status });
  });
}

// Emptied after each test, so that `sent[0]` is the first request of the test that runs.
afterEach(() => {
  vi.unstubAllGlobals();
  sent.length = 0;
});

const request: DirectionsRequest = {
  origin: 'Depot, 1 Ring Road',
  waypoints: [{ location: 'School & Co' }, { location: 'Depot' }],
  destination: { lat: 28.4, lng: 77 },
  travelMode: 'DRIVING',
  avoidTolls: true,
};
const route = (to = request) =>
  new Promise<{ points?: number[]; steps?: string[]; status: string }>((resolve) =>
    new (directionsServiceOf(services))().route(to, (directions, status) =>
      resolve({
        status,
        points: directions?.routes[0].overview_path.map((at) => at.lat()),
        steps: directions?.routes[0].legs.flatMap((leg) => leg.steps.map((s) => s.instructions)),
      }),
    ),
  );

it('asks for directions through all places in order, and drops points that repeat', async () => {
  // Only neighbours are compared: the second 1 goes, the last one stays because a 2 lies between.
  const overview_path = [1, 1, 2, 1].map((lat) => ({ lat, lng: 5 }));
  const legs = [{ steps: [{ instructions: 'Turn onto <Ring> Road' }] }];
  answer(200, { status: 'OK', routes: [{ overview_path, legs }] });

  const { status, points, steps } = await route();

  // Spreading keeps the order and both `via` entries. The values arrive decoded, so the `&` must
  // have been sent escaped.
  expect([...sent[0].searchParams]).toEqual([
    ['from', 'Depot, 1 Ring Road'],
    ['via', 'School & Co'],
    ['via', 'Depot'],
    ['to', '28.4,77'],
    ['mode', 'DRIVING'],
  ]);
  expect({ status, points }).toEqual({ status: 'OK', points: [1, 2, 1] });
  expect(steps).toEqual(['Turn onto &#60;Ring&#62; Road']);
});

// A missing status and missing `routes` both end as UNKNOWN_ERROR, the second because reading its
// length throws. `toEqual` ignores the undefined points and steps.
it.each([
  { code: 200, body: { status: 'NOT_FOUND', routes: [] }, status: 'NOT_FOUND' },
  { code: 502, body: {}, status: 'UNKNOWN_ERROR' },
  { code: 200, body: {}, status: 'UNKNOWN_ERROR' },
  { code: 200, body: { status: 'OK', routes: [] }, status: 'ZERO_RESULTS' },
  { code: 200, body: { status: 'OK' }, status: 'UNKNOWN_ERROR' },
])('tells why there are no directions: $status', async ({ code, body, status }) => {
  answer(code, body);
  expect(await route()).toEqual({ status });
});

it('looks for places near what the map shows', async () => {
  answer(200, [{ id: '7/a', text: 'Depot' }]);
  const places = placesOf(services);
  const view = new LatLngBounds().extend({ lat: 28, lng: 76 }).extend({ lat: 29, lng: 78 });
  expect(await places.suggest('dep', view)).toEqual([{ id: '7/a', text: 'Depot' }]);
  expect(sent[0].searchParams.get('near')).toBe('76,28,78,29');

  answer(200, { name: 'Depot', geometry: { location: { lat: 28.4, lng: 77 } } });
  const { geometry } = await places.details('7/a');
  // The slash in the id is encoded, so the id stays one path segment.
  expect(sent[1].pathname).toBe('/maps/services/places/7%2Fa');
  expect(geometry?.location.lng()).toBe(77);
});
