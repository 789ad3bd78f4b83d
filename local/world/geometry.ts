import type { Point } from './types';

/** Metres east and north of the town's centre. */
export type XY = readonly [x: number, y: number];

const CENTRE = { latitude: 28.42, longitude: 77.04 };
const METRES_PER_DEGREE = {
  latitude: 110_850,
  longitude: 111_320 * Math.cos((CENTRE.latitude * Math.PI) / 180),
};

export const toXY = (latitude: number, longitude: number): XY => [
  (longitude - CENTRE.longitude) * METRES_PER_DEGREE.longitude,
  (latitude - CENTRE.latitude) * METRES_PER_DEGREE.latitude,
];

/** Seven decimals are a centimetre; more only make answers longer. */
const short = (degrees: number) => Math.round(degrees * 1e7) / 1e7;

export const toPoint = ([x, y]: XY): Point => ({
  latitude: short(CENTRE.latitude + y / METRES_PER_DEGREE.latitude),
  longitude: short(CENTRE.longitude + x / METRES_PER_DEGREE.longitude),
});

// Millions of calls: several times faster than Math.hypot.
export const distance = (a: XY, b: XY) => Math.sqrt((b[0] - a[0]) ** 2 + (b[1] - a[1]) ** 2);

export const mix = (a: XY, b: XY, part: number): XY => [
  a[0] + (b[0] - a[0]) * part,
  a[1] + (b[1] - a[1]) * part,
];

/** Degrees clockwise from north, 0 to 360. */
export const heading = (a: XY, b: XY) =>
  ((Math.atan2(b[0] - a[0], b[1] - a[1]) * 180) / Math.PI + 360) % 360;

/** How far right (positive) or left one has to turn, -180 to 180 degrees. */
export const turn = (from: number, to: number) => ((to - from + 540) % 360) - 180;

export const lengthOf = (line: readonly XY[]) =>
  line.reduce((sum, point, i) => (i ? sum + distance(line[i - 1], point) : 0), 0);

/** The same number from 0 to 1 for the same keys, on every machine. */
export function random(...keys: number[]): number {
  let h = 0x9e3779b9;
  for (const key of keys) {
    h = Math.imul(h ^ (key | 0), 0x85ebca6b);
    h = Math.imul(h ^ (h >>> 13) ^ Math.floor(key / 2 ** 32), 0xc2b2ae35);
    h ^= h >>> 16;
  }
  return (h >>> 0) / 2 ** 32;
}

export const pick = <T>(list: readonly T[], ...keys: number[]): T =>
  list[Math.floor(random(...keys) * list.length)];

/** Smooth hills and valleys between -1 and 1, about one per unit. */
export function noise(x: number, y: number, seed: number): number {
  const [i, j] = [Math.floor(x), Math.floor(y)];
  const ease = (t: number) => t * t * (3 - 2 * t);
  const [u, v] = [ease(x - i), ease(y - j)];
  const corner = (di: number, dj: number) => random(i + di, j + dj, seed);
  const low = corner(0, 0) * (1 - u) + corner(1, 0) * u;
  const high = corner(0, 1) * (1 - u) + corner(1, 1) * u;
  return 2 * (low * (1 - v) + high * v) - 1;
}

/** A smooth line through the points, with a point every `step` metres or so. */
export function curve(points: readonly XY[], closed = false, step = 60): XY[] {
  const at = (i: number) =>
    closed
      ? points[(i + points.length) % points.length]
      : points[Math.max(0, Math.min(points.length - 1, i))];
  const line: XY[] = [];
  for (let i = 0; i < points.length - (closed ? 0 : 1); i++) {
    const [a, b, c, d] = [at(i - 1), at(i), at(i + 1), at(i + 2)];
    const pieces = Math.max(1, Math.round(distance(b, c) / step));
    for (let k = 0; k < pieces; k++) {
      const t = k / pieces;
      const axis = (n: 0 | 1) =>
        0.5 *
        (2 * b[n] +
          (c[n] - a[n]) * t +
          (2 * a[n] - 5 * b[n] + 4 * c[n] - d[n]) * t * t +
          (3 * b[n] - a[n] - 3 * c[n] + d[n]) * t * t * t);
      line.push([axis(0), axis(1)]);
    }
  }
  line.push(closed ? line[0] : points[points.length - 1]);
  return line;
}

/** Leaves out points that stray less than `slack` metres from the line without them. */
export function simple(line: readonly XY[], slack: number): XY[] {
  const kept = [line[0]];
  const halve = (from: number, to: number) => {
    let [far, most] = [-1, slack];
    const a = line[from];
    const [dx, dy] = [line[to][0] - a[0], line[to][1] - a[1]];
    const long = dx * dx + dy * dy;
    for (let i = from + 1; i < to; i++) {
      const [px, py] = [line[i][0] - a[0], line[i][1] - a[1]];
      const t = long ? Math.max(0, Math.min(1, (px * dx + py * dy) / long)) : 0;
      const gap = Math.hypot(px - dx * t, py - dy * t);
      if (gap > most) [far, most] = [i, gap];
    }
    if (far < 0) return;
    halve(from, far);
    kept.push(line[far]);
    halve(far, to);
  };
  halve(0, line.length - 1);
  return [...kept, line[line.length - 1]];
}

// The next two run millions of times while the town is built: taking points apart by index is
// many times faster there than destructuring.
export function inside(p: XY, ring: readonly XY[]): boolean {
  let odd = false;
  for (let i = 0, j = ring.length - 1; i < ring.length; j = i++) {
    const a = ring[i];
    const b = ring[j];
    if (
      a[1] > p[1] !== b[1] > p[1] &&
      p[0] < ((b[0] - a[0]) * (p[1] - a[1])) / (b[1] - a[1]) + a[0]
    )
      odd = !odd;
  }
  return odd;
}

export interface Foot {
  /** Metres from the point to the line. */
  gap: number;
  /** The nearest spot on the line. */
  spot: XY;
  /** Its segment, and how far along it (0 to 1). */
  segment: number;
  part: number;
}

const longestPieces = new WeakMap<readonly XY[], number>();
function longestPiece(line: readonly XY[]): number {
  let longest = longestPieces.get(line);
  if (longest === undefined) {
    longest = line.reduce((most, p, i) => (i ? Math.max(most, distance(line[i - 1], p)) : 0), 0);
    longestPieces.set(line, longest);
  }
  return longest;
}

/** The nearest spot of a line; null when none is within `reach` metres. */
export function nearestOn(line: readonly XY[], p: XY, reach: number): Foot | null;
export function nearestOn(line: readonly XY[], p: XY): Foot;
export function nearestOn(line: readonly XY[], p: XY, reach = Infinity): Foot | null {
  let [least, segment, part] = [reach * reach, -1, 0];
  const piece = longestPiece(line);
  for (let i = 1; i < line.length; i++) {
    const a = line[i - 1];
    const [px, py] = [p[0] - a[0], p[1] - a[1]];
    // Far away, so are the next points: skip what cannot come near enough.
    const skip = Math.floor((Math.sqrt(px * px + py * py) - Math.sqrt(least)) / piece) - 1;
    if (skip > 0) {
      i += skip - 1;
      continue;
    }
    const dx = line[i][0] - a[0];
    const dy = line[i][1] - a[1];
    const long = dx * dx + dy * dy;
    const t = long ? Math.max(0, Math.min(1, (px * dx + py * dy) / long)) : 0;
    const gap = (px - dx * t) ** 2 + (py - dy * t) ** 2;
    if (gap < least) [least, segment, part] = [gap, i - 1, t];
  }
  if (segment < 0) return null;
  const spot = mix(line[segment], line[segment + 1], part);
  return { gap: Math.sqrt(least), spot, segment, part };
}

export const areaOf = (ring: readonly XY[]) =>
  ring.reduce((sum, [x, y], i) => {
    const [nx, ny] = ring[(i + 1) % ring.length];
    return sum + (x * ny - nx * y) / 2;
  }, 0);
