/*
 * Checks that a day's bounds lie within it and that the next day follows without a gap, in zones
 * where it has 23, 24 or 25 hours.
 */
import { endOfDay, startOfDay } from './days';

afterEach(() => vi.unstubAllEnvs());

// Clocks change at midnight: a day without 00:00, or one that has 23:59 twice.
it.each([
  { zone: 'Africa/Cairo', day: '2026-04-24', hours: 23 },
  { zone: 'Africa/Cairo', day: '2026-10-29', hours: 25 },
  { zone: 'Asia/Beirut', day: '2026-03-29', hours: 23 },
  { zone: 'Asia/Beirut', day: '2026-10-24', hours: 25 },
  { zone: 'America/Santiago', day: '2026-04-04', hours: 25 },
  { zone: 'America/Santiago', day: '2026-09-06', hours: 23 },
  { zone: 'America/Havana', day: '2026-11-01', hours: 25 },
  { zone: 'Asia/Kolkata', day: '2026-11-01', hours: 24 },
])('$day in $zone is $hours hours long', ({ zone, day, hours }) => {
  // Must come before the first `Date` is made, since the text without an offset is read as local
  // time.
  vi.stubEnv('TZ', zone);
  const noon = new Date(`${day}T12:00`);
  const [first, last] = [startOfDay(noon), endOfDay(noon)];
  expect([first, last].map((time) => time.toLocaleDateString('sv-SE'))).toEqual([day, day]);
  // The last instant is a millisecond short of the next day: 23 hours make 82,800,000 only with
  // the 1 added.
  expect((last.getTime() + 1 - first.getTime()) / 3_600_000).toBe(hours);
  expect(last.getTime() + 1).toBe(startOfDay(noon, 1).getTime());
});
