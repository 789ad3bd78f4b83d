/*
 * Checks that the local world's data agrees with itself: fixes against the road network, journeys
 * and stops against fixes, bus arrivals against planned stops, and directions against places. Each
 * test asks for a stretch of time or a route and compares the answer with a second source, so a
 * change in one part shows up as a disagreement. Times are milliseconds built from local dates,
 * which is why the zone is set first; distances are taken between points that toXY has projected.
 */
import { expect, it, vi } from 'vitest';
import { distance, toXY, type XY } from './geometry';
import {
  at,
  busRoutes,
  busRuns,
  directions,
  fixes,
  journeys,
  place,
  places,
  stops,
  suggest,
  vehicles,
  type Fix,
} from './index';
import { streets, waterways } from './roads';

// A zone whose clocks change, before anything reads the time.
vi.hoisted(() => (process.env['TZ'] = 'Europe/Berlin'));

/**
 * Always 24 hours, also where the local day isn't: from midnight on 28 March, two of them end at
 * 01:00 on the 30th, as the 29th has only 23 hours in Berlin.
 */
const DAY = 24 * 60 * 60_000;
const MINUTE = 60_000;
/**
 * Local midnight, with months counted from 1 as people write them.
 */
const day = (year: number, month: number, date: number) =>
  new Date(year, month - 1, date).getTime();
const WEDNESDAY = day(2026, 12, 16);
const xy = ({ latitude, longitude }: { latitude: number; longitude: number }) =>
  toXY(latitude, longitude);

it.each([
  { name: 'a school day and the Sunday after it', from: day(2026, 12, 19) },
  { name: 'the weekend that loses an hour', from: day(2026, 3, 28) },
])('lets nobody jump, leave the road or turn back the odometer: $name', ({ from }) => {
  for (const { id, name, kind } of vehicles) {
    const network = kind === 'raft' ? waterways : streets;
    const faults: string[] = [];
    let before: Fix | undefined;
    for (const fix of fixes(id, from, from + 2 * DAY)) {
      // Finding no road gives Infinity below, which breaks either limit, so a stray fix is
      // reported rather than skipped.
      const road = network.nearest(xy(fix), 100);
      // Yards and parking bays lie up to 65 m off the road.
      const off = road ? distance(road.xy, xy(fix)) : Infinity;
      // Above 12 knots, some 22 km/h, a vehicle has to be on the road itself and gets 15 m; slower
      // ones may be turning into a yard.
      if (off > (fix.speedKnots > 12 ? 15 : 65)) faults.push(`${off} m off the road`);
      if (before) {
        const metres = distance(xy(before), xy(fix));
        const seconds = (fix.time - before.time) / 1000;
        const counted = (fix.odometerKm - before.odometerKm) * 1000;
        // The limit of 33 m/s is about 119 km/h. Asking for seconds above 0 first also catches two
        // fixes with the same time and place, where 0 / 0 gives NaN and the speed test alone would
        // pass.
        if (!(seconds > 0) || metres / seconds > 33) faults.push(`${metres} m in ${seconds} s`);
        // The way out of a bay is not counted.
        if (counted < -0.01 || metres > counted + 30)
          faults.push(`${metres} m, counted ${counted}`);
      }
      // Set for faulty fixes too, so each one is compared with its direct predecessor.
      before = fix;
    }
    // Faults are gathered per vehicle, so a failure lists all of them at once instead of stopping
    // at the first.
    expect(faults, name).toEqual([]);
  }
});

it('keeps at least ten vehicles moving at any hour, and some idle, parked and silent', () => {
  // Steps of 23 minutes give 63 samples and hit a different minute of the hour each time: 0:00,
  // 0:23, 0:46, 1:09.
  for (let time = WEDNESDAY; time < WEDNESDAY + DAY; time += 23 * MINUTE) {
    const heard = vehicles.map(({ id }) => at(id, time));
    // at() can give null, which drops out here but stays in heard for the last state.
    const fresh = heard.filter((fix) => fix && time - fix.time < 4 * MINUTE);
    const moving = fresh.filter((fix) => fix!.speedKnots > 1).length;
    const states = {
      moving: moving >= 10,
      idle: fresh.length > moving,
      parked: heard.some((fix) => fix && time - fix.time > 10 * MINUTE),
      silent: heard.some((fix) => fix && time - fix.time > DAY),
      never: heard.includes(null),
    };
    // Compared as one object, so that a failure names the states that were missing at that time.
    expect(states, new Date(time).toString()).toEqual({
      moving: true,
      idle: true,
      parked: true,
      silent: true,
      never: true,
    });
  }
});

it('tells journeys and stops that agree with the fixes, also while one is under way', () => {
  // 17.3 hours after midnight is 17:18, when some journeys have begun but not ended.
  const now = WEDNESDAY + 17.3 * 60 * MINUTE;
  let underWay = 0;
  for (const { id, name } of vehicles.filter(({ habit }) => habit === 'drives')) {
    const driven = journeys(id, WEDNESDAY, now);
    const sent = fixes(id, WEDNESDAY, now);
    for (const journey of driven) {
      // Both ends count, as the first and last fix of a journey give its distance. A journey
      // without any fix would throw on the next line.
      const own = sent.filter(({ time }) => time >= journey.start && time <= journey.end);
      const km = own[own.length - 1].odometerKm - own[0].odometerKm;
      // The last fix may be 15 s old.
      expect(Math.abs(journey.km - km), name).toBeLessThan(0.4);
      expect(Math.max(...own.map((fix) => fix.speedKnots))).toBeLessThan(journey.maxKnots + 0.01);
      expect(distance(xy(journey.startPoint), xy(own[0]))).toBeLessThan(50);
      if (!journey.over) underWay++;
    }
    // One follows the other without a gap.
    const spans = [...driven, ...stops(id, WEDNESDAY, now)].sort((a, b) => a.start - b.start);
    // Spans that began before midnight may come first. The comparison starts at the first one of
    // this day, or at 1 if that is the very first, which has no predecessor.
    const first = spans.findIndex(({ start }) => start >= WEDNESDAY);
    for (let i = Math.max(1, first); i < spans.length; i++)
      expect(spans[i].start, name).toBe(spans[i - 1].end);
    // The last span has to reach up to now, whether it is a journey or a stop. A vehicle without
    // spans passes.
    expect(spans.at(-1)?.end ?? now, name).toBe(now);
  }
  expect(underWay).toBeGreaterThan(5);
});

it('takes the school buses past their stops in order, one of them late', () => {
  const delays = busRoutes.map(({ id, stops: planned }) => {
    const [morning, afternoon] = busRuns(id, WEDNESDAY, WEDNESDAY + DAY);
    const order = planned.map((stop) => stop.id);
    expect(morning.arrivals.map(({ stopId }) => stopId)).toEqual(order);
    // reverse() turns the array round in place, so the morning has to be compared before this. The
    // planned stops themselves stay as they were, since order is a new array.
    expect(afternoon.arrivals.map(({ stopId }) => stopId)).toEqual(order.reverse());
    // The delay is taken at the last stop of the morning: above 0 is late, below 0 early.
    const { due, time } = morning.arrivals.at(-1)!;
    return (time! - due) / MINUTE;
  });
  expect(delays.filter((minutes) => minutes > 6)).toHaveLength(1);
  expect(Math.min(...delays)).toBeGreaterThan(-8);
  // Four days after Wednesday the 16th is Sunday the 20th, when no bus runs.
  const SUNDAY = WEDNESDAY + 4 * DAY;
  expect(busRuns(1, SUNDAY, SUNDAY + DAY)).toEqual([]);
});

const near = (a: XY, b: XY) => distance(a, b) < 60;

it('leads through the places in the given order, however they are written', () => {
  const [hospital, depot, mall, station] = [
    'District Hospital',
    'Varelipur Fleet Depot',
    'City Mall',
    'Varelipur Junction',
  ].map((name) => places.find((one) => one.name === name)!);
  // Four ways to write a place: name and address run together, both with a stray space at the end,
  // the address alone, and bare coordinates.
  const { status, routes } = directions(
    hospital.name + hospital.address,
    [`${depot.name} ${depot.address} `, mall.address],
    `${station.latitude}, ${station.longitude}`,
  );
  expect(status).toBe('OK');
  const [{ legs, overview_path: path }] = routes;
  // Two places on the way make three legs, and so four ends: the start of the first leg and the
  // end of each.
  const ends = [legs[0].start_location, ...legs.map((leg) => leg.end_location)];
  [hospital, depot, mall, station].forEach((one, i) =>
    expect(near(xy(one), toXY(ends[i].lat, ends[i].lng)), one.name).toBe(true),
  );
  // Looks for exactly equal coordinates, so the ends of legs have to be points of the path, not
  // just near it.
  const passed = ends.map((end) => path.findIndex((p) => p.lat === end.lat && p.lng === end.lng));
  // Sorts a copy: sort() works in place, and an array compared with itself would always be equal.
  expect(passed).toEqual([...passed].sort((a, b) => a - b));
  expect(path.some((p, i) => i && p.lat === path[i - 1].lat && p.lng === path[i - 1].lng)).toBe(
    false,
  );
  expect(legs[0].steps[0].instructions).toMatch(/^Head \w+ on /);
});

// An unknown name, a point that is understood but has no way to the mall, and one place written in
// two ways, whose path is a single point. Without a route the length is undefined.
it.each([
  { from: 'Atlantis Harbour', to: 'City Mall', status: 'NOT_FOUND', points: undefined },
  { from: '48.85, 2.35', to: 'City Mall', status: 'ZERO_RESULTS', points: undefined },
  { from: 'City Mall', to: 'city-mall', status: 'OK', points: 1 },
])('answers $status for a way from $from', ({ from, to, status, points }) => {
  const answer = directions(from, [], to);
  expect(answer.status).toBe(status);
  expect(answer.routes[0]?.overview_path.length).toBe(points);
});

it('suggests places whose details then lead to the same spot', () => {
  for (const typed of ['junct', 'sector 3 mar', '12 neem marg']) {
    // Only the first suggestion counts. Its id has to lead to the same place as its text does when
    // used as a starting point.
    const [first] = suggest(typed);
    const found = place(first.id)!;
    expect(first.text).toContain(found.name);
    const [{ legs }] = directions(first.text, [], 'City Mall').routes;
    const { lat, lng } = legs[0].start_location;
    expect(near(toXY(lat, lng), xy(found)), typed).toBe(true);
  }
});
