/*
 * Checks which typed dates and times are understood, and that all else gives null.
 */
import { readDate, readTime } from './date-text';

// The day comes first: "12/23/2026" asks for month index 22, which `Date` rolls over into November
// 2027, so `realDate` refuses it.
it.each([
  ['Dec 23, 2026', new Date(2026, 11, 23)],
  ['23 december 2026', new Date(2026, 11, 23)],
  ['2026-12-23 14:05', new Date(2026, 11, 23, 14, 5)],
  ['Dec 3, 2026, 08:30', new Date(2026, 11, 3, 8, 30)],
  ['3/12/2026', new Date(2026, 11, 3)],
  ['3.12.26 8:30', new Date(2026, 11, 3, 8, 30)],
  ['03122026', new Date(2026, 11, 3)],
  ['2026 dec 3', new Date(2026, 11, 3)],
  ['Feb 29, 2026', null],
  ['Dec 23, 2026 25:00', null],
  ['Dec 23, 202', null],
  ['Dec 23, 20266', null],
  ['12/23/2026', null],
  ['12/2026', null],
  ['tomorrow', null],
])('reads "%s"', (text, date) => expect(readDate(text)).toEqual(date));

it('reads a day that has no midnight', () => {
  vi.stubEnv('TZ', 'Africa/Cairo');
  // The clocks skip from 00:00 to 01:00 that night. `realDate` doesn't compare hours, so 1:00
  // passes.
  expect(readDate('24/04/2026')).toEqual(new Date(2026, 3, 24, 1));
  vi.unstubAllEnvs();
});

it.each([
  ['8:05', '08:05'],
  ['0805', '08:05'],
  ['805', '08:05'],
  ['23.59', '23:59'],
  ['7', '07:00'],
  ['24:00', null],
  ['8:5', null],
])('reads the time "%s"', (text, time) => expect(readTime(text)).toBe(time));
