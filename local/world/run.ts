import { distance, heading, mix, random, turn, type XY } from './geometry';
import type { Network, Way } from './network';

/** Where a vehicle is on its way, how fast (m/s) and which way it looks. */
export interface Moment {
  xy: XY;
  speed: number;
  course: number;
  /** Metres since the start. */
  metres: number;
  /** The edge of the network; -1 in a yard. */
  edge: number;
}

/** One drive from door to door at the pace of an ordinary driver. */
export interface Run {
  seconds: number;
  metres: number;
  topSpeed: number;
  at(second: number): Moment;
  /** The fastest within the first seconds. */
  topSpeedUntil(second: number): number;
}

const SPEED_UP = 1.1;
const SLOW_DOWN = 1.6;
/** Points no farther apart than this, in metres. */
const STEP = 45;

interface Rules {
  /** m/s allowed on an edge. */
  limit: (edge: number) => number;
  /** m/s the vehicle can do. */
  cap: number;
  /** Whether nothing but the limit slows one down on an edge. */
  free: (edge: number) => boolean;
  /** Whether a junction has traffic lights. */
  lights: (node: number) => boolean;
}

/** `yards` are where the drive begins and ends, a little off the road. */
export function drive(
  network: Network,
  way: Way,
  yards: [XY, XY],
  { limit, cap, free, lights }: Rules,
): Run {
  const xy: XY[] = [];
  const edges: number[] = [];
  const allowed: number[] = [];
  const waits = new Map<number, number>();
  const add = (line: readonly XY[], edge: number, speed: number) => {
    for (let i = 0; i < line.length; i++) {
      const before = xy[xy.length - 1];
      const gap = before ? distance(before, line[i]) : Infinity;
      if (gap < 0.5) continue;
      const pieces = before ? Math.ceil(gap / STEP) : 1;
      for (let k = 1; k <= pieces; k++) {
        xy.push(k === pieces ? line[i] : mix(before, line[i], k / pieces));
        edges.push(edge);
        allowed.push(speed);
      }
    }
  };

  add([yards[0]], -1, 3);
  way.pieces.forEach(({ edge, line }, n) => {
    // No two stretches are equally quick: bumps, parked cars, children, carts.
    const [slowest, fastest] = free(edge) ? [0.85, 1.08] : [0.5, 1.1];
    const mood = slowest + (fastest - slowest) * random(edge, 3);
    add(line, edge, Math.min(cap, limit(edge) * mood));
    if (n === way.pieces.length - 1) return;
    const { a, b, line: whole } = network.edges[edge];
    const node = distance(whole[0], line[line.length - 1]) < 1 ? a : b;
    const at = xy.length - 1;
    if (network.arms[node].length < 3) return;
    allowed[at] = Math.min(allowed[at], limit(edge) * (free(edge) ? 0.9 : 0.6));
    if (lights(node) && random(edge, way.pieces[n + 1].edge, 9) < 0.3)
      waits.set(at, 5 + 25 * random(edge, 10));
  });
  add([yards[1]], -1, 3);
  if (xy.length < 2) add([[xy[0][0] + 1, xy[0][1]]], -1, 1);

  return timed(xy, edges, allowed, waits);
}

function timed(xy: XY[], edges: number[], allowed: number[], waits: Map<number, number>): Run {
  const count = xy.length;
  const courses = xy.map((p, i) => (i + 1 < count ? heading(p, xy[i + 1]) : heading(xy[i - 1], p)));
  const speed = Float64Array.from(allowed);
  for (let i = 1; i + 1 < count; i++) {
    const bend = Math.abs(turn(courses[i - 1], courses[i]));
    if (bend > 4) speed[i] = Math.min(speed[i], Math.max(1.8, 5.5 / Math.tan(bend / 114.6)));
    if (waits.has(i)) speed[i] = 0;
  }
  speed[0] = speed[count - 1] = 0;
  for (let i = 1; i < count; i++) {
    const gap = distance(xy[i - 1], xy[i]);
    speed[i] = Math.min(speed[i], Math.sqrt(speed[i - 1] ** 2 + 2 * SPEED_UP * gap));
  }
  for (let i = count - 2; i >= 0; i--) {
    const gap = distance(xy[i], xy[i + 1]);
    speed[i] = Math.min(speed[i], Math.sqrt(speed[i + 1] ** 2 + 2 * SLOW_DOWN * gap));
  }

  // When each point is reached and left, and how far it is.
  const reached = new Float64Array(count);
  const left = new Float64Array(count);
  const metres = new Float64Array(count);
  for (let i = 1; i < count; i++) {
    const gap = distance(xy[i - 1], xy[i]);
    metres[i] = metres[i - 1] + gap;
    reached[i] = left[i - 1] + (2 * gap) / Math.max(0.6, speed[i - 1] + speed[i]);
    left[i] = reached[i] + (waits.get(i) ?? 0);
  }

  /** The last point reached by then. */
  const indexAt = (second: number) => {
    let [low, high] = [0, count - 1];
    while (low < high) {
      const middle = (low + high + 1) >> 1;
      if (reached[middle] <= second) low = middle;
      else high = middle - 1;
    }
    return low;
  };

  return {
    seconds: reached[count - 1],
    metres: metres[count - 1],
    topSpeed: speed.reduce((a, b) => Math.max(a, b)),
    topSpeedUntil: (second) =>
      speed.subarray(0, indexAt(second) + 1).reduce((a, b) => Math.max(a, b)),
    at(second) {
      const i = indexAt(Math.max(0, second));
      const still = { xy: xy[i], speed: speed[i], course: courses[i], metres: metres[i] };
      if (i === count - 1 || second <= left[i]) return { ...still, edge: edges[i] };
      const part = (second - left[i]) / (reached[i + 1] - left[i]);
      const now = speed[i] + (speed[i + 1] - speed[i]) * part;
      // Under steady acceleration the way covered runs behind the time or ahead of it.
      const sum = speed[i] + speed[i + 1];
      const covered = sum > 0.6 ? (part * (speed[i] + now)) / sum : part;
      return {
        xy: mix(xy[i], xy[i + 1], covered),
        speed: now,
        course: courses[i],
        metres: metres[i] + (metres[i + 1] - metres[i]) * covered,
        edge: edges[i + 1],
      };
    },
  };
}
