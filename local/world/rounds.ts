/** What each vehicle does on a kind of day: where it goes, and when it leaves. */
import { lines, stopId } from './buses';
import { dayOf, HOUR, isSchoolDay, midnight, MINUTE, weekday } from './clock';
import { find, type Duty } from './fleet';
import { distance, pick, random } from './geometry';
import { site, type Site } from './places';
import { LIMITS, streetOf, streets, waterways } from './roads';
import { drive, type Run } from './run';
import type { Shift, VehicleKind } from './types';

/** A drive, and what happens after it. */
export interface Stage {
  /** Leaves at this time, in milliseconds after the vehicle's day began, ... */
  depart?: number;
  /** ... or so many milliseconds after it arrived. */
  stay: number;
  from: Site;
  to: Site;
  run: Run;
  /** The engine keeps running after the drive. */
  running: boolean;
  /** The bus stop it drives to. */
  stop?: { id: number; shift: Shift };
}

export interface Round {
  /** Clock hour at which the vehicle's day begins, with the vehicle at its base. */
  turnover: number;
  base: Site;
  /** Whether the engine runs at the base. */
  running: boolean;
  stages: Stage[];
  metres: number;
}

/** What a run takes on an ordinary day, compared with a driver who is alone on the road. */
const USUAL = 1.04;
const VARIANTS = 7;

const CAPS: Record<VehicleKind, number> = {
  car: 105,
  bus: 62,
  truck: 72,
  mobile: 46,
  raft: 15,
  device: 55,
};

const lights = (node: number) =>
  streets.arms[node].filter((e) => streetOf(e).class !== 'local').length > 2;

const runs = new Map<string, Run>();
function runBetween(kind: VehicleKind, from: Site, to: Site): Run {
  const key = `${CAPS[kind]} ${from.id} ${to.id}`;
  let run = runs.get(key);
  if (!run) {
    const afloat = kind === 'raft';
    const network = afloat ? waterways : streets;
    // From a bus stop there is one way to go, from other places there are many.
    const way = network[from.kind === 'stop' ? 'way' : 'knownWay'](from.door, to.door);
    if (!way) throw new Error(`No way from ${from.name} to ${to.name}`);
    run = drive(network, way, [from.yard, to.yard], {
      limit: (edge) => (afloat ? 15 : LIMITS[streetOf(edge).class]) / 3.6,
      cap: CAPS[kind] / 3.6,
      free: (edge) => afloat || streetOf(edge).class === 'highway',
      lights: (node) => !afloat && lights(node),
    });
    runs.set(key, run);
  }
  return run;
}

const slot = (run: Run) => run.seconds * 1000 * USUAL;

const atRest = (base: Site): Round => ({
  turnover: 3,
  base,
  running: false,
  stages: [],
  metres: 0,
});

const finished = (round: Omit<Round, 'metres'>): Round => ({
  ...round,
  metres: round.stages.reduce((sum, { run }) => sum + run.metres, 0),
});

function tour(id: number, kind: VehicleKind, duty: Duty, variant: number): Round {
  const { base, to, rest, running = 0, neverOff = false } = duty;
  // The day begins in the middle of the time off.
  const off = (duty.from - duty.until + 24) % 24;
  const turnover = (duty.from - off / 2 + 24) % 24;
  const end = (24 - off / 2) * HOUR;
  const stages: Stage[] = [];
  const begin = (off / 2) * HOUR;
  let depart = begin;
  let before = 0;
  let here = base;
  for (let n = 0; ; n++) {
    const others = to.filter((one) => one !== here);
    // The farther of two: nobody takes a taxi around the corner.
    const far = (one: Site) => distance(one.yard, here.yard);
    const [one, other] = [pick(others, id, variant, n), pick(others, id, variant, n, 3)];
    const next = far(one) > far(other) ? one : other;
    const run = runBetween(kind, here, next);
    const stay = (rest[0] + (rest[1] - rest[0]) * random(id, variant, n, 1)) * MINUTE;
    const back = next === base ? 0 : slot(runBetween(kind, next, base));
    if (depart + slot(run) + stay + back > end) break;
    const stillRunning = random(id, variant, n, 2) < running;
    const first = n ? undefined : begin;
    stages.push({ depart: first, stay: before, from: here, to: next, run, running: stillRunning });
    depart += slot(run) + stay;
    before = stay;
    here = next;
  }
  if (here !== base) {
    const run = runBetween(kind, here, base);
    stages.push({ stay: before, from: here, to: base, run, running: neverOff });
  }
  return finished({ turnover, base, running: neverOff, stages });
}

/** The seconds a bus stands at a stop. */
const BOARDING = 35;

function schoolRounds(routeId: number): Round {
  const line = lines.find(({ id }) => id === routeId)!;
  const base = site('Varelipur Fleet Depot');
  const stages: Stage[] = [];
  const round = (shift: Shift, sites: Site[], firstStop: number, start: number) => {
    let depart = start;
    for (let i = 1; i < sites.length; i++) {
      const run = runBetween('bus', sites[i - 1], sites[i]);
      const order = firstStop + i - 1;
      const index = shift === 'morning' ? order : line.stops.length - order;
      const counts = index >= 0 && index <= line.stops.length;
      stages.push({
        depart: i === 1 ? start : undefined,
        stay: BOARDING * 1000,
        from: sites[i - 1],
        to: sites[i],
        run,
        running: i < sites.length - 1,
        stop: counts ? { id: stopId(line, index), shift } : undefined,
      });
      depart += slot(run) + BOARDING * 1000;
    }
    return depart;
  };
  const there = [base, ...line.stops, line.school];
  // Everybody is at school a little before eight.
  const took = round('morning', there, 0, 0);
  stages.length = 0;
  round('morning', there, 0, 7.85 * HOUR - took);
  round('afternoon', [line.school, ...line.stops.slice().reverse(), base], 1, 14.25 * HOUR);
  return finished({ turnover: 0, base, running: false, stages });
}

const rounds = new Map<string, Round>();

/** The round of a vehicle on a day. There are a few per vehicle, which take turns. */
export function roundOf(vehicleId: number, day: number): Round {
  const { vehicle, work } = find(vehicleId)!;
  let variant = 0;
  if (work === 'school') variant = isSchoolDay(day) ? 1 : 0;
  else if ('to' in work && work.dayOff !== weekday(day))
    variant = 1 + Math.floor(random(vehicleId, day) * VARIANTS);
  const key = `${vehicleId} ${variant}`;
  let round = rounds.get(key);
  if (!round) {
    if (work === 'school')
      round = variant
        ? schoolRounds(vehicle.routeId!)
        : { ...atRest(site('Varelipur Fleet Depot')), turnover: 0 };
    else if (!('to' in work)) round = atRest(work.base);
    else round = tour(vehicleId, vehicle.kind, work, variant);
    // A day off begins at the same hour as the others.
    if (!variant && work !== 'school' && 'to' in work)
      round = { ...atRest(work.base), turnover: round.turnover };
    rounds.set(key, round);
  }
  return round;
}

/** When a vehicle's own day begins. */
export const startOf = (vehicleId: number, day: number) =>
  midnight(day) + roundOf(vehicleId, day).turnover * HOUR;

/** The vehicle's own day at a time. */
export function dutyDay(vehicleId: number, time: number): number {
  const day = dayOf(time);
  return time < startOf(vehicleId, day) ? day - 1 : day;
}
