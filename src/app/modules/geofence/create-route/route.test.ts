/*
 * Checks how a route is turned into a directions request, a stored record and a set of fences, and
 * how stored fences are matched to its stops again. Two stops, one with an address and one made
 * from a stored stopping point, serve all cases. The second test feeds what routeFences writes
 * back into readRouteFences, and the table then varies the stops against fixed fences.
 */
import type { GeofenceRecord } from '../../../entity';
import { readRouteFences, routeFences } from './route-fences';
import { createPlacesFromStoppingPoints, roadThrough, routeRecord } from './stops';

const alpha = { name: 'Alpha', formatted_address: 'Main Road', lat: 28.4, lng: 77 };
/**
 * The latitude comes as text and the longitude as a number; both must be numbers in the stop.
 */
const beta = createPlacesFromStoppingPoints({
  name: 'Beta',
  latitude: '28.5',
  longitude: 77.1,
  priority: 2,
});

it('asks for the road through all stops, and stores their names without stray blanks', () => {
  // The two ends join name and address directly, while the waypoints put a blank between them,
  // which leaves "Beta " with one at its end.
  expect(roadThrough([alpha, beta])).toEqual({
    origin: 'AlphaMain Road',
    destination: 'Beta',
    waypoints: [{ location: 'Alpha Main Road' }, { location: 'Beta ' }],
  });
  // Here "Beta" has no trailing blank, because an empty address is dropped before joining. The
  // priorities follow the position in the list, counted from 1.
  const points = [
    { latitude: 28.4, longitude: 77, name: 'Alpha Main Road', priority: 1 },
    { latitude: 28.5, longitude: 77.1, name: 'Beta', priority: 2 },
  ];
  expect(routeRecord('Town', [alpha, beta], null)).toEqual({
    routeName: 'Town',
    stoppagePoints: points,
  });
  // With null, as above, the record has no routeId key at all; an id adds it.
  expect(routeRecord('Town', [alpha, beta], 42)).toHaveProperty('routeId', 42);
});

it('writes a circle for each stop, then the corridor, and finds them again by their stop', () => {
  const circle = (lat: number, radius: string) =>
    ({ type: 'circle', coordinates: [[[lat, 77]]], radius }) as const;
  const corridor = { type: 'polygon', coordinates: [[[28.4, 77], [28.5, 77], [28.5, 77.1]]] } as const; // prettier-ignore
  const fences = routeFences(
    42,
    [
      { stop: alpha, circle: circle(28.4, '200') as never },
      { stop: beta, circle: circle(28.5, '312.75') as never },
    ],
    corridor as never,
  );
  // The circles are numbered from 1 in their names and stoppageTimeId. The corridor has no number
  // and is described by the first and last stop.
  expect(fences.map(({ name, description, stoppageTimeId }) => [name, description, stoppageTimeId])) // prettier-ignore
    .toEqual([
      ['42_1 route geofence', 'Alpha', 1],
      ['42_2 route geofence', 'Beta', 2],
      ['42 route geofence', 'Alpha to Beta', undefined],
    ]);

  // Stored fences carry their shape as JSON text, so the objects are serialised first.
  const answer = (shape: object) => ({ name: 'f', polygon: JSON.stringify(shape) });
  const unreadable = vi.fn();
  const stored: GeofenceRecord[] = [
    { name: 'broken', polygon: '{' },
    answer({ ...corridor, routeId: '42' }),
    answer({ ...corridor, routeId: 42, coordinates: [[]] }),
    answer({ ...fences[1].polygon as object, routeId: 42, priorityId: 2 }),
    answer({ ...circle(1, '9'), routeId: 43, priorityId: 1 }),
    answer(circle(1, '9')),
  ]; // prettier-ignore
  const found = readRouteFences(42, [alpha, beta], stored, unreadable);
  // The keys count from 0, so priorityId 2 is found under 1, with the fraction of its radius kept.
  // The circles of route 43 and of no route are passed over.
  expect([...found.circles]).toEqual([[1, { lat: 28.5, lng: 77, radius: 312.75 }]]);
  expect(found.corridor?.[2]).toEqual({ lat: 28.5, lng: 77.1 });
  // Broken JSON and an empty ring are reported. The corridor with the routeId '42' is not, as text
  // and number count as the same id.
  expect(unreadable.mock.calls).toEqual([[stored[0]], [stored[2]]]);
});

it.each([
  { now: 'as drawn', stops: ['Alpha Main Road', 'Beta'], circles: 2, corridor: true },
  { now: 'an earlier first', stops: ['Omega', 'Beta'], circles: 2, corridor: true },
  { now: 'another last', stops: ['Alpha Main Road', 'Betahouse'], circles: 0, corridor: false },
  { now: 'a stop less', stops: ['Alpha Main Road'], circles: 0, corridor: false },
  { now: 'a stop more', stops: ['Alpha Main Road', 'Beta', 'Gamma'], circles: 2, corridor: false },
])('shows the stored fences as far as they are those of the stops: $now', (now) => {
  // Without a number this makes the corridor, and JSON.stringify then leaves priorityId out.
  const shape = (priorityId?: number) =>
    JSON.stringify({
      type: priorityId ? 'circle' : 'polygon',
      coordinates: [[[28.4, 77], [28.5, 77]]],
      radius: '200',
      routeId: 42,
      priorityId,
    }); // prettier-ignore
  const stored = [
    { name: '1', description: 'Alpha', polygon: shape(1) },
    { name: '2', description: 'Beta', polygon: shape(2) },
    { name: '3', description: 'Alpha to Beta', polygon: shape() },
  ];
  // The first stop keeps alpha's address and position, later ones beta's; the names alone come
  // from the table.
  const stops = now.stops.map((name, index) => ({ ...(index ? beta : alpha), name }));
  const { circles, corridor } = readRouteFences(42, stops, stored, vi.fn());
  expect([circles.size, !!corridor]).toEqual([now.circles, now.corridor]);
});
