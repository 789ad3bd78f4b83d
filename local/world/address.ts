import { distance, heading, inside, nearestOn, toPoint, turn, type XY } from './geometry';
import type { Spot } from './network';
import { quarters, river, villages, lake, parks } from './plan';
import { streetOf, streets, town } from './roads';

export const TOWN = 'Varelipur';
/** Metres of street front per house: bigger roads have bigger plots. */
const frontOf = (street: number) => (town.streets[street].class === 'local' ? 14 : 60);

/** How far along its street each edge begins. */
const offsets = new Float64Array(town.edges.length);
const edgesOf: number[][] = town.streets.map(() => []);
town.edges.forEach(({ street }, e) => {
  const before = edgesOf[street].at(-1);
  if (before !== undefined) offsets[e] = offsets[before] + town.edges[before].length;
  edgesOf[street].push(e);
});

const outlines = quarters.map(
  ({ name }) => [name, town.areas.find((area) => area.name === name)!.ring] as const,
);

/** The quarter or village around a point, or the nearest village when it lies in the country. */
export function quarterAt(p: XY): string {
  const quarter = outlines.find(([, ring]) => inside(p, ring));
  if (quarter) return `${quarter[0]}, ${TOWN}`;
  const [village, far] = villages
    .map((candidate) => [candidate, distance(candidate.at, p)] as const)
    .reduce((a, b) => (b[1] < a[1] ? b : a));
  if (far < village.radius * 1.3) return `${village.name}, ${TOWN} District`;
  return Math.hypot(...p) < 7500 ? TOWN : `near ${village.name}, ${TOWN} District`;
}

/** The full address of a point. Every point on earth has one. */
export function addressOf(p: XY): string {
  const area = [lake, ...parks].find(({ ring }) => inside(p, ring));
  if (area) return `${area.name}, ${quarterAt(p)}`;
  const spot = streets.nearest(p, 1500);
  const wet = nearestOn(river.line, p, 70);
  if (wet && (!spot || distance(spot.xy, p) > 20)) return `${river.name}, ${quarterAt(p)}`;
  if (spot) return `${houseNumber(spot, p)}, ${streetOf(spot.edge).name}, ${quarterAt(spot.xy)}`;
  const { latitude, longitude } = toPoint(p);
  if (Math.hypot(...p) < 32_000) return `Open country ${quarterAt(p)}`;
  return `Unnamed place at ${latitude.toFixed(4)}, ${longitude.toFixed(4)}`;
}

/** Odd numbers on the left, even ones on the right; on a highway the kilometre. */
function houseNumber(spot: Spot, p: XY): string {
  const { line } = town.edges[spot.edge];
  const metres = offsets[spot.edge] + spot.along;
  if (streetOf(spot.edge).class === 'highway') return `Km ${Math.floor(metres / 1000) + 1}`;
  const foot = nearestOn(line, spot.xy);
  const along = heading(line[foot.segment], line[foot.segment + 1]);
  const right = distance(spot.xy, p) > 1 && turn(along, heading(spot.xy, p)) > 0;
  return String(2 * Math.floor(metres / frontOf(town.edges[spot.edge].street)) + (right ? 2 : 1));
}

/** Where a house number is, or the middle of the street when it has no such house. */
export function houseAt(street: number, number?: number): Spot {
  const own = edgesOf[street];
  const last = own[own.length - 1];
  const whole = offsets[last] + town.edges[last].length;
  const wanted =
    number === undefined ? Infinity : (Math.floor((number - 1) / 2) + 0.5) * frontOf(street);
  const metres = wanted < whole ? wanted : whole / 2;
  const edge = own.filter((e) => offsets[e] <= metres).at(-1) ?? own[0];
  return streets.spotOn(edge, metres - offsets[edge]);
}

/** Streets that still have a piece of road. */
export const builtStreets = town.streets.filter(({ id }) => edgesOf[id].length);
