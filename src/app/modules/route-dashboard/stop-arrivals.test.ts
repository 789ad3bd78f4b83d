/*
 * Checks how a timetable entry becomes a due time and how an arrival is judged against it,
 * including the edges of the five minutes' grace.
 */
import { arrivalStatus, getStoppageTime, stopArrival } from './stop-arrivals';

/**
 * Months count from 0, so 11 is December.
 */
const MIDNIGHT = new Date(2026, 11, 23).getTime();
const MINUTE = 60_000;

// '24:30' is 24 * 60 + 30 = 1470, which falls on the next day. Seconds are left out: '07:30:45'
// gives 7 * 60 + 30 = 450.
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
  const { status, title } = stopArrival(stop, 'North', MIDNIGHT);
  expect(status).toBe('inactive');
  expect(title).toContain('&lt;img src=x&gt;');
});
