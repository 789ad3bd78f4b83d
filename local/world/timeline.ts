/** What a vehicle really did on a day, minute by minute. */
import { lines } from './buses';
import { HOUR, isSchoolDay, midnight, MINUTE } from './clock';
import { find } from './fleet';
import { pick, random } from './geometry';
import type { Site } from './places';
import { dutyDay, roundOf, startOf, type Stage } from './rounds';
import type { Run } from './run';

/** A stretch of time in which a vehicle drives, waits with its engine on, or is parked. */
export interface Piece {
  start: number;
  end: number;
  kind: 'drive' | 'wait' | 'park';
  /** Where it is, or where a drive ends. */
  site: Site;
  /** The drive, or the last one before the rest. */
  run?: Run;
  from?: Site;
  /** Real seconds per second of the run. */
  pace: number;
  /** Metres on the odometer at the start. */
  metres: number;
  stop?: Stage['stop'];
}

const cache = new Map<string, Piece[]>();
const CACHE_SIZE = 4000;

/** The pieces of a vehicle's own day. They leave no gap between two days. */
export function timeline(vehicleId: number, day: number): Piece[] {
  const key = `${vehicleId} ${day}`;
  let pieces = cache.get(key);
  if (!pieces) {
    pieces = lay(vehicleId, day);
    if (cache.size >= CACHE_SIZE) cache.delete(cache.keys().next().value!);
    cache.set(key, pieces);
  }
  return pieces;
}

function lay(vehicleId: number, day: number, stages = roundOf(vehicleId, day).stages): Piece[] {
  const round = roundOf(vehicleId, day);
  const start = startOf(vehicleId, day);
  const close = startOf(vehicleId, day + 1);
  const shift = (random(vehicleId, day, 1) - 0.5) * 6 * MINUTE;
  let metres = odometerAt(vehicleId, day);
  let site = round.base;
  // Before the first drive it stands as the last one left it, which is the day before.
  let run = lastRun(vehicleId, day);
  let kind: Piece['kind'] = round.running ? 'wait' : 'park';
  let since = start;
  const pieces: Piece[] = [];
  const rest = (until: number) => {
    if (until > since) pieces.push({ start: since, end: until, kind, site, run, pace: 1, metres });
  };
  for (const [n, stage] of stages.entries()) {
    const planned = stage.depart === undefined ? since + stage.stay : start + stage.depart + shift;
    const depart = Math.round(Math.max(since, planned + holdUp(vehicleId, day, stage)));
    const pace = paceOf(vehicleId, day, n, depart);
    const arrive = Math.round(depart + stage.run.seconds * 1000 * pace);
    // The clocks may take an hour from the day. Who cannot be back in time stays at home.
    if (arrive > close) return lay(vehicleId, day, []);
    rest(depart);
    const { from, to, stop } = stage;
    run = stage.run;
    pieces.push({
      start: depart,
      end: arrive,
      kind: 'drive',
      site: to,
      run,
      from,
      pace,
      metres,
      stop,
    });
    metres += run.metres;
    site = to;
    kind = stage.running ? 'wait' : 'park';
    since = arrive;
  }
  rest(close);
  return pieces;
}

function lastRun(vehicleId: number, day: number): Run | undefined {
  for (let back = 1; back <= 8; back++) {
    const last = roundOf(vehicleId, day - back).stages.at(-1);
    if (last) return last.run;
  }
  return undefined;
}

/** Rush hours are slow, nights are fast, and nobody drives twice alike. */
function paceOf(vehicleId: number, day: number, n: number, time: number): number {
  const hour = new Date(time).getHours();
  const rush = [8, 9, 17, 18, 19].includes(hour) ? 0.06 : hour < 6 || hour > 21 ? -0.07 : 0;
  const temper = 0.08 * (random(vehicleId, 7) - 0.5);
  const mood = 0.18 * (random(vehicleId, day, n, 8) - 0.5);
  return 0.99 + rush + temper + mood;
}

/** Every school day one of the buses is late. */
export const lateRoute = (day: number) => pick(lines, day, 77).id;

/** What a late bus loses before a drive. */
function holdUp(vehicleId: number, day: number, { stop }: Stage): number {
  const { routeId } = find(vehicleId)!.vehicle;
  if (!stop || !routeId || !isSchoolDay(day) || lateRoute(day) !== routeId) return 0;
  const minutes = { morning: [0, 4, 7, 2], afternoon: [0, 0, 3, 6] }[stop.shift];
  return (minutes[stop.id % 10] ?? 0) * (0.8 + 0.5 * random(day, 78)) * MINUTE;
}

/** Odometers were set to zero with the first day of this year. */
const FIRST_DAY = Date.UTC(2024, 0, 1) / (24 * HOUR);
const odometers = new Map<number, number[]>();

function odometerAt(vehicleId: number, day: number): number {
  let readings = odometers.get(vehicleId);
  if (!readings) {
    readings = [Math.floor(4e6 + 6e7 * random(vehicleId, 6))];
    odometers.set(vehicleId, readings);
  }
  for (let n = readings.length; n <= day - FIRST_DAY; n++)
    readings.push(readings[n - 1] + roundOf(vehicleId, FIRST_DAY + n - 1).metres);
  return readings[Math.max(0, day - FIRST_DAY)];
}

/** The pieces that touch the window, oldest first. */
export function piecesBetween(vehicleId: number, from: number, to: number): Piece[] {
  const found: Piece[] = [];
  for (let day = dutyDay(vehicleId, from); midnight(day) <= to; day++)
    for (const piece of timeline(vehicleId, day))
      if (piece.start < to && piece.end > from) found.push(piece);
  return found;
}

export function pieceAt(vehicleId: number, time: number): Piece {
  const pieces = timeline(vehicleId, dutyDay(vehicleId, time));
  let [low, high] = [0, pieces.length - 1];
  while (low < high) {
    const middle = (low + high + 1) >> 1;
    if (pieces[middle].start <= time) low = middle;
    else high = middle - 1;
  }
  return pieces[low];
}
