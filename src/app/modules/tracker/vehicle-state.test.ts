/*
 * Checks the status rules at the edges of their ranges, mostly from tables of cases. Every time is
 * counted back from the fixed `NOW`, which is also passed in as the current time, so the results
 * don't depend on a real clock. Map and list get the same input side by side, which shows where
 * their rules part.
 */
import { listStatus, mapStatus, movingStatus, trackerStatus, vehicleIcon } from './vehicle-state';

const NOW = Date.UTC(2026, 11, 23, 12);
/**
 * A negative number gives a time still to come, and NaN stays NaN, which the rules take for no
 * time at all.
 */
const ago = (minutes: number) => NOW - minutes * 60_000;

// The list adds a minute to the age: after 4 silent minutes it counts 5 and says stopped, while
// the map still counts 4 and goes by the speed. In the same way 1439 minutes become 1440 in the
// list, a full day, and so no-data.
it.each([
  { name: 'fresh and standing', age: 2, knots: 0.5, map: 'idle', list: 'idle' },
  { name: 'fresh and driving', age: 2, knots: '10', map: 'moving', list: 'moving' },
  { name: 'at exactly 1 km/h', age: 2, knots: 1 / 1.852, map: 'no-data', list: 'no-data' },
  { name: 'without a speed', age: 2, knots: undefined, map: 'idle', list: 'idle' },
  { name: 'silent for 4 minutes', age: 4, knots: 10, map: 'moving', list: 'stopped' },
  { name: 'silent for 5 minutes', age: 5, knots: 10, map: 'stopped', list: 'stopped' },
  { name: 'a minute short of a day', age: 1439, knots: 0, map: 'stopped', list: 'no-data' },
  { name: 'silent for a day', age: 1440, knots: 0, map: 'no-data', list: 'no-data' },
  { name: 'with a clock 30 s ahead', age: -0.5, knots: 0, map: 'no-data', list: 'idle' },
  { name: 'with a clock 2 minutes ahead', age: -2, knots: 20, map: 'moving', list: 'moving' },
  { name: 'never heard of', age: NaN, knots: 20, map: 'no-data', list: 'no-data' },
])('a vehicle $name is $map on the map, $list in the list', ({ age, knots, map, list }) => {
  expect(mapStatus(knots, ago(age), NOW)).toBe(map);
  const last = { latitude: 28, longitude: 77, speedKPH: knots, deviceTime: ago(age) };
  expect(listStatus(last, NOW)).toBe(list);
});

// The rule takes knots, so the speeds are divided by 1.852 first. No time is passed, as age plays
// no part here.
it.each([
  { kmh: 2.9, status: 'stopped' },
  { kmh: 3, status: 'idle' },
  { kmh: 9.9, status: 'idle' },
  { kmh: 10.01, status: 'moving' },
])('a followed vehicle at $kmh km/h is $status', ({ kmh, status }) => {
  expect(movingStatus(kmh / 1.852)).toBe(status);
});

it('the tracker screen calls a vehicle moving for five minutes', () => {
  // This rule reads `timestamp` and not `deviceTime`. Five minutes are already too old, and
  // without a timestamp even a speed of 12 gives Idle.
  const last = { latitude: 28, longitude: 77, speedKPH: '12' };
  expect(trackerStatus({ ...last, timestamp: ago(4.9) }, NOW)).toBe('Moving');
  expect(trackerStatus({ ...last, timestamp: ago(5) }, NOW)).toBe('Idle');
  expect(trackerStatus(last, NOW)).toBe('Idle');
});

it('kinds without pictures of their own look like cars', () => {
  expect(vehicleIcon('bus', 'idle')).toBe('bus-x-idle.png');
  // Only an exact match with a known kind counts, so a missing, empty or unknown one falls back to
  // the car.
  for (const kind of [undefined, '', 'device', 'emulator']) {
    expect(vehicleIcon(kind, 'stopped')).toBe('car-x.png');
  }
});
