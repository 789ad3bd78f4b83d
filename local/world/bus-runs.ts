import { describe, lines, stopId, type Line } from './buses';
import { dayOf, midnight, MINUTE } from './clock';
import { vehicles } from './fleet';
import { roundOf } from './rounds';
import { timeline, type Piece } from './timeline';
import type { BusRoute, BusRun, BusStop, Shift } from './types';

const vehicleOf = (line: Line) => vehicles.find(({ routeId }) => routeId === line.id)!.id;

/** Any Monday: all school days have the same timetable. */
const A_SCHOOL_DAY = 4;

/** When a bus is due, in minutes after midnight, by stop and shift. */
function timetable(line: Line): Map<string, number> {
  const due = new Map<string, number>();
  let time = 0;
  for (const { depart, stay, run, stop } of roundOf(vehicleOf(line), A_SCHOOL_DAY).stages) {
    const leaves = depart ?? time + stay;
    // Afternoons begin at the school.
    if (depart && stop?.shift === 'afternoon')
      due.set(`${stopId(line, line.stops.length)} afternoon`, Math.round(leaves / MINUTE));
    time = leaves + run.seconds * 1000;
    // A little air, so that an ordinary day is on time.
    if (stop) due.set(`${stop.id} ${stop.shift}`, Math.ceil(time / MINUTE + 1.5));
  }
  return due;
}

const timetables = new Map(lines.map((line) => [line.id, timetable(line)]));

const dueAt = (line: Line, stop: number, shift: Shift) =>
  timetables.get(line.id)!.get(`${stop} ${shift}`)!;

export const busRoutes: BusRoute[] = lines.map((line) => ({
  id: line.id,
  name: line.name,
  vehicleId: vehicleOf(line),
  stops: [...line.stops, line.school].map((_, index): BusStop => {
    const stop = describe(line, index);
    const due = (shift: Shift) => dueAt(line, stop.id, shift);
    return { ...stop, due: { morning: due('morning'), afternoon: due('afternoon') } };
  }),
}));

/**
 * The rounds of a route that began in the window. `end` is when the round ends, even if that is
 * still to come; stops that the bus had not reached by `now` have no time.
 */
export function busRuns(routeId: number, from: number, to: number, now = to): BusRun[] {
  const line = lines.find(({ id }) => id === routeId);
  if (!line) return [];
  const vehicleId = vehicleOf(line);
  const found: BusRun[] = [];
  for (let day = dayOf(from); midnight(day) < to; day++)
    for (const shift of ['morning', 'afternoon'] as const) {
      const drives = timeline(vehicleId, day).filter(({ stop }) => stop?.shift === shift);
      if (!drives.length || drives[0].start < from || drives[0].start >= to) continue;
      found.push(runOf(line, vehicleId, day, shift, drives, now));
    }
  return found;
}

function runOf(
  line: Line,
  vehicleId: number,
  day: number,
  shift: Shift,
  drives: Piece[],
  now: number,
): BusRun {
  const arrival = (stop: number, time: number) => ({
    stopId: stop,
    due: midnight(day) + dueAt(line, stop, shift) * MINUTE,
    time: time <= now ? time : null,
  });
  const start = drives[0].start;
  const arrivals = drives.map(({ stop, end }) => arrival(stop!.id, end));
  if (shift === 'afternoon') arrivals.unshift(arrival(stopId(line, line.stops.length), start));
  return {
    routeId: line.id,
    vehicleId,
    shift,
    start,
    end: drives[drives.length - 1].end,
    arrivals,
  };
}
