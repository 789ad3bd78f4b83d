import { readDate } from './date-text';

it.each([
  ['Dec 23, 2026', new Date(2026, 11, 23)],
  ['23 december 2026', new Date(2026, 11, 23)],
  ['2026-12-23 14:05', new Date(2026, 11, 23, 14, 5)],
  ['Dec 3, 2026, 08:30', new Date(2026, 11, 3, 8, 30)],
  ['Feb 29, 2026', null],
  ['Dec 23, 26', null],
  ['Dec 23, 2026 25:00', null],
  ['Dec 23, 20266', null],
  ['12/23/2026', null],
  ['tomorrow', null],
])('reads "%s"', (text, date) => expect(readDate(text)).toEqual(date));
