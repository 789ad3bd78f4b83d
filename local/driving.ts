/**
 * How the fleet drives. A vehicle whose engine is stopped from afar stands still, and goes on from
 * there when it may run again: it is late from then on.
 */
import { clock, HOUR } from './core/clock';
import { Table } from './core/table';
import * as world from './world';

interface Hold {
  holdId: number;
  vehicleId: number;
  from: number;
  to?: number;
}

const holds = new Table<Hold, 'holdId'>('holdId', () => []);
/** In the order in which they came: each one makes the vehicle later. */
const holdsOf = (vehicleId: number) =>
  holds
    .all()
    .filter((hold) => hold.vehicleId === vehicleId)
    .sort((a, b) => a.from - b.from);

export function stopEngine(vehicleId: number): void {
  if (holdsOf(vehicleId).every(({ to }) => to)) {
    holds.add({ vehicleId, from: clock.now() });
  }
}

export function releaseEngine(vehicleId: number): void {
  holdsOf(vehicleId)
    .filter(({ to }) => !to)
    .forEach((hold) => (hold.to = clock.now()));
}

/** When the vehicle would have been where it is at this time. */
const planned = (vehicleId: number, time: number) =>
  holdsOf(vehicleId).reduce(
    (left, { from, to = time }) => left - Math.max(0, Math.min(time, to) - from),
    time,
  );

/** When it came to where it should have been at this time. */
const happened = (vehicleId: number, time: number) =>
  holdsOf(vehicleId).reduce(
    (late, { from, to = from }) => (late > from ? late + to - from : late),
    time,
  );

export function at(vehicleId: number, time: number, watchedEvery?: number): world.Fix | null {
  const fix = world.at(vehicleId, planned(vehicleId, time), watchedEvery);
  const hold = holdsOf(vehicleId).find(({ from, to = Infinity }) => from <= time && time < to);
  if (!fix || !hold) {
    // It reports when it may run again.
    const released = holdsOf(vehicleId).map(({ to = 0 }) => (to <= time ? to : 0));
    return fix && { ...fix, time: Math.max(happened(vehicleId, fix.time), ...released) };
  }
  // A device at rest reports now and then.
  const heard = hold.from + Math.floor((time - hold.from) / HOUR) * HOUR;
  return { ...fix, time: heard, speedKnots: 0, ignition: false };
}

export function fixes(vehicleId: number, from: number, to: number): world.Fix[] {
  return world
    .fixes(vehicleId, planned(vehicleId, from), planned(vehicleId, to))
    .map((fix) => ({ ...fix, time: happened(vehicleId, fix.time) }));
}

export function journeys(vehicleId: number, from: number, to: number, now = to): world.Journey[] {
  return late(vehicleId, now, world.journeys(vehicleId, ...window(vehicleId, from, to, now)));
}

/** Those of a night in two parts, one for each day. */
export function dayJourneys(
  vehicleId: number,
  from: number,
  to: number,
  now = to,
): world.Journey[] {
  return late(vehicleId, now, world.dayJourneys(vehicleId, ...window(vehicleId, from, to, now)));
}

export function stops(vehicleId: number, from: number, to: number, now = to): world.Stop[] {
  return late(vehicleId, now, world.stops(vehicleId, ...window(vehicleId, from, to, now)));
}

const window = (vehicleId: number, from: number, to: number, now: number) =>
  [planned(vehicleId, from), planned(vehicleId, to), planned(vehicleId, now)] as const;

function late<Span extends { start: number; end: number; over: boolean }>(
  vehicleId: number,
  now: number,
  spans: Span[],
): Span[] {
  const asked = planned(vehicleId, now);
  return spans.map((span) => ({
    ...span,
    start: happened(vehicleId, span.start),
    // Not over, it lasts until now, or until the device fell silent.
    end: span.over || span.end < asked ? happened(vehicleId, span.end) : now,
  }));
}
