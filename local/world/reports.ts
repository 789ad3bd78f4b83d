/** What the devices told about the driving: fixes, journeys and stops. */
import { addressOf } from './address';
import { dayOf, HOUR, midnight, MINUTE } from './clock';
import { find } from './fleet';
import { random, toPoint, type XY } from './geometry';
import type { Site } from './places';
import { dutyDay } from './rounds';
import { pieceAt, piecesBetween, timeline, type Piece } from './timeline';
import type { Fix, Journey, Point, Stop } from './types';

const KNOTS = 3600 / 1852;
/** Standing longer than this ends a journey even when the engine stays on. */
const LONG_WAIT = 10 * MINUTE;

/** Days from one waking of a silent device to the next. */
const SILENCE = 15;

/**
 * The span in which the device reported last, seen from `time`. Most never stop; a silent one
 * works for a day now and then.
 */
function hearing(vehicleId: number, time: number): { since: number; until: number } | null {
  const known = find(vehicleId);
  if (!known || known.vehicle.habit === 'never' || known.vehicle.habit === 'no-device') return null;
  if (known.vehicle.habit !== 'silent') return { since: -Infinity, until: Infinity };
  for (let day = dayOf(time); ; day--) {
    if ((((day + vehicleId * 6) % SILENCE) + SILENCE) % SILENCE) continue;
    const since = midnight(day) + 6 * HOUR;
    if (since <= time) return { since, until: midnight(day + 1) + 14.3 * HOUR };
  }
}

/** Reads each span of the window in which the device was reporting, oldest first. */
function heard<T>(
  vehicleId: number,
  from: number,
  to: number,
  read: (from: number, to: number, silentFrom: number) => T[],
): T[] {
  const spans: T[][] = [];
  for (let time = to; time > from;) {
    const span = hearing(vehicleId, time);
    if (!span || span.until <= from) break;
    spans.unshift(read(Math.max(from, span.since), Math.min(to, span.until), span.until));
    time = span.since - 1;
  }
  return spans.flat();
}

/** Everybody has a parking bay of their own, so that the depot is not one pile of vehicles. */
function bay(vehicleId: number, { yard, door, kind }: Site): XY {
  if (yard === door.xy) return [0, 0];
  const size = kind === 'depot' ? 9 : 5;
  return [((vehicleId % 7) - 3) * size, ((vehicleId % 3) - 1) * size * 1.4];
}

/** Where a vehicle stands while it is at a site. */
function standingAt(vehicleId: number, site: Site): Point {
  const [dx, dy] = bay(vehicleId, site);
  return toPoint([site.yard[0] + dx, site.yard[1] + dy]);
}

/** How often the device reports: driving, waiting, parked. */
const pauseOf = (vehicleId: number, kind: Piece['kind']) =>
  kind === 'drive'
    ? (10 + (vehicleId % 6)) * 1000
    : kind === 'wait'
      ? 30_000
      : (1.5 + (vehicleId % 11) / 10) * HOUR;

function fixAt(vehicleId: number, piece: Piece, time: number): Fix {
  const { kind, run, site, from, pace, metres } = piece;
  if (kind !== 'drive' || !run || !from) {
    return {
      time,
      ...standingAt(vehicleId, site),
      speedKnots: 0,
      course: run?.at(run.seconds).course ?? 360 * random(vehicleId, 11),
      ignition: kind === 'wait',
      odometerKm: metres / 1000,
    };
  }
  const now = run.at((time - piece.start) / 1000 / pace);
  // Out of its bay, onto the road, and into the next bay.
  const [leaving, coming] = [bay(vehicleId, from), bay(vehicleId, site)];
  const out = Math.max(0, 1 - now.metres / 45);
  const into = Math.max(0, 1 - (run.metres - now.metres) / 45);
  return {
    time,
    ...toPoint([
      now.xy[0] + leaving[0] * out + coming[0] * into,
      now.xy[1] + leaving[1] * out + coming[1] * into,
    ]),
    speedKnots: (now.speed / pace) * KNOTS,
    course: now.course,
    ignition: true,
    odometerKm: (metres + now.metres) / 1000,
  };
}

/** While somebody watches, a moving device reports more often: `watchedEvery` milliseconds. */
export function at(vehicleId: number, time: number, watchedEvery = Infinity): Fix | null {
  const span = hearing(vehicleId, time);
  if (!span) return null;
  const heardAt = Math.min(time, span.until - 1);
  const piece = pieceAt(vehicleId, heardAt);
  const pause = Math.min(
    pauseOf(vehicleId, piece.kind),
    piece.kind === 'drive' ? watchedEvery : Infinity,
  );
  const sent = piece.start + Math.floor((heardAt - piece.start) / pause) * pause;
  return fixAt(vehicleId, piece, sent);
}

export const fixes = (vehicleId: number, from: number, to: number): Fix[] =>
  heard(vehicleId, from, to, (since, until) =>
    piecesBetween(vehicleId, since, until).flatMap((piece) => {
      const pause = pauseOf(vehicleId, piece.kind);
      const end = Math.min(piece.end, until);
      const found: Fix[] = [];
      let time = piece.start + Math.max(0, Math.ceil((since - piece.start) / pause)) * pause;
      for (; time < end; time += pause) found.push(fixAt(vehicleId, piece, time));
      return found;
    }),
  );

/** The drives of a day, those of one journey together, with the waiting between them. */
function journeysOf(vehicleId: number, day: number): Piece[][] {
  const groups: Piece[][] = [];
  let open = false;
  for (const piece of timeline(vehicleId, day)) {
    const rests = piece.kind === 'park' || piece.end - piece.start > LONG_WAIT;
    if (piece.kind === 'drive' && !open) groups.push([piece]);
    else if (open && (piece.kind === 'drive' || !rests)) groups[groups.length - 1].push(piece);
    open = piece.kind === 'drive' || (open && !rests);
  }
  for (const group of groups) if (group[group.length - 1].kind === 'wait') group.pop();
  return groups;
}

/** Reports over weeks name the same few places thousands of times. */
const addresses = new Map<Site, string>();
function addressOfSite(site: Site): string {
  let address = addresses.get(site);
  if (!address) addresses.set(site, (address = addressOf(site.yard)));
  return address;
}

interface Part {
  from: number;
  to: number;
}

/** A journey, or a part of it, as far as it is known at `now`. */
function journey(vehicleId: number, pieces: Piece[], { from, to }: Part, now: number): Journey {
  const until = Math.min(to, now);
  const done = pieces.filter((piece) => piece.start < until && piece.end > from);
  const [first, last] = [done[0], done[done.length - 1]];
  const over = Math.min(pieces[pieces.length - 1].end, to) <= now;
  const secondsIn = (piece: Piece, time: number) =>
    (Math.min(piece.end, time) - piece.start) / 1000 / piece.pace;
  const drives = done.filter((piece) => piece.kind === 'drive');
  // On the road at both ends, unless it began or ended there.
  const startRun =
    first.kind === 'drive' && first.start < from ? first.run!.at(secondsIn(first, from)) : null;
  const lastRun = last.kind === 'drive' ? last.run!.at(secondsIn(last, until)) : null;
  const onTheWay = lastRun && last.end > until ? lastRun.xy : null;
  const startSite = first.from ?? first.site;
  const knots = (piece: Piece) =>
    ((piece.end <= until
      ? piece.run!.topSpeed
      : piece.run!.topSpeedUntil(secondsIn(piece, until))) /
      piece.pace) *
    KNOTS;
  return {
    vehicleId,
    driverId: find(vehicleId)!.vehicle.driverId,
    start: Math.max(first.start, from),
    end: over ? Math.min(last.end, to) : now,
    over,
    from: startRun ? addressOf(startRun.xy) : addressOfSite(startSite),
    to: onTheWay ? addressOf(onTheWay) : addressOfSite(last.site),
    startPoint: startRun ? toPoint(startRun.xy) : standingAt(vehicleId, startSite),
    endPoint: onTheWay ? toPoint(onTheWay) : standingAt(vehicleId, last.site),
    km: (last.metres + (lastRun?.metres ?? 0) - first.metres - (startRun?.metres ?? 0)) / 1000,
    maxKnots: Math.max(0, ...drives.map(knots)),
    idleMs: done
      .filter((piece) => piece.kind === 'wait')
      .reduce((sum, { start, end }) => sum + Math.min(end, until) - Math.max(start, from), 0),
  };
}

const whole = (pieces: Piece[]): Part[] => [{ from: pieces[0].start, to: Infinity }];

function byDay(pieces: Piece[]): Part[] {
  const parts: Part[] = [];
  const { end } = pieces[pieces.length - 1];
  for (let from = pieces[0].start; from < end; from = parts[parts.length - 1].to) {
    parts.push({ from, to: midnight(dayOf(from) + 1) });
  }
  return parts;
}

const journeysIn =
  (partsOf: typeof whole) =>
  (id: number, from: number, to: number, now = to): Journey[] =>
    heard(id, from, Math.min(to, now), (since, until, silentFrom) => {
      const found: Journey[] = [];
      for (let day = dutyDay(id, since); midnight(day) < until; day++)
        for (const pieces of journeysOf(id, day))
          for (const part of partsOf(pieces))
            if (part.from >= since && part.from < until)
              found.push(journey(id, pieces, part, Math.min(now, silentFrom)));
      return found;
    });

/**
 * The journeys that began in the window, oldest first. Give the present as `now` when the window
 * lies in the past: a journey still under way at `now` is told up to there.
 */
export const journeys = journeysIn(whole);

/** The same for reports by the day: at midnight one journey ends and the next begins. */
export const dayJourneys = journeysIn(byDay);

/** How far back the beginning of a stop is looked for, in days. */
const LOOK_BACK = 9;

/** The stops that touch the window, oldest first, each whole as far as it is known at `now`. */
export const stops = (id: number, from: number, to: number, now = to): Stop[] =>
  heard(id, from, Math.min(to, now), (since, until, silentFrom) => {
    const last = Math.min(now, silentFrom);
    const found: Stop[] = [];
    let open: Piece | null = null;
    const close = (end: number) => {
      if (open && end > since && open.start < until) {
        const over = end < last;
        found.push({
          start: open.start,
          end: Math.min(end, last),
          over,
          place: addressOfSite(open.site),
          ...standingAt(id, open.site),
          ignition: open.kind === 'wait',
        });
      }
      open = null;
    };
    for (let day = dutyDay(id, since) - LOOK_BACK; midnight(day) < until; day++) {
      const driving = new Set(journeysOf(id, day).flat());
      for (const piece of timeline(id, day))
        if (driving.has(piece)) close(piece.start);
        else open ??= piece;
    }
    // The one still open ends with the next journey, which may begin after the window.
    const next = journeys(id, until, last, now)[0];
    close(next?.start ?? last);
    return found;
  });
