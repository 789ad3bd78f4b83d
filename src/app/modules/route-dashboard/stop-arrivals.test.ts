import { arrivalStatus, getStoppageTime, stopArrivals } from './stop-arrivals';

const MIDNIGHT = new Date(2026, 11, 23).getTime();
const MINUTE = 60_000;

it.each([
  ['07:05', 425],
  ['24:30', 1470],
  ['07:30:45', 450],
])('a stop at %s is due %i minutes after midnight', (time, minutes) => {
  expect(getStoppageTime(time, MIDNIGHT) - MIDNIGHT).toBe(minutes * MINUTE);
});

it.each([
  ['to the minute', 0, 'warning'],
  ['five minutes early', -5 * MINUTE, 'warning'],
  ['earlier', -5 * MINUTE - 1, 'before'],
  ['a moment late', 1, 'after'],
])('tells an arrival %s', (_, afterDue, status) => {
  const due = getStoppageTime('07:00', MIDNIGHT);
  expect(arrivalStatus(due, due + afterDue)).toBe(status);
});

it.each([
  ['no arrival yet', { address: '<img src=x>', stoppageTime: '23:59', time: 0 }],
  ['no timetable', { address: '<img src=x>', stoppageTime: '', time: MIDNIGHT }],
])('a stop with %s is neither early nor late, and its address is text', (_, stop) => {
  const [{ status, title }] = stopArrivals([stop], 'North', MIDNIGHT);
  expect(status).toBe('inactive');
  expect(title).toContain('&lt;img src=x&gt;');
});

it('a stop that is due earlier than the one before it is due the next day', () => {
  const at = (stoppageTime: string, minutes: number) => ({
    address: 'Gate',
    stoppageTime,
    time: MIDNIGHT + minutes * MINUTE,
  });
  const DAY = 24 * 60;
  const stops = [at('23:40', DAY - 20), at('', 1), at('00:10', DAY + 11), at('00:30', DAY + 20)];
  const found = stopArrivals(stops, 'Night', MIDNIGHT).map(({ status }) => status);
  expect(found).toEqual(['warning', 'inactive', 'after', 'before']);
});
