/*
 * Builds the town's street net from the plan. Main roads and the river are woven once to find the
 * closed blocks, and a quarter takes the block around its point, while villages get wavy circles.
 * Local streets are then laid inside each area and woven together with the main roads. Last, some
 * local pieces are dropped and `tidy` clears what that leaves hanging. An edge carries its
 * street's number, which must stay that street's index in `streets`.
 */
import { areaOf, distance, inside, lengthOf, nearestOn, noise, random, type XY } from './geometry';
import { streetNames } from './names';
import {
  lake,
  parks,
  quarters,
  railway,
  RAIL_GAP,
  river,
  RIVER_WIDTH,
  roads,
  villages,
  type Quarter,
} from './plan';
import { blocks, weave, type Edge, type Stroke, type Web } from './weave';

export interface Street {
  id: number;
  name: string;
  class: 'highway' | 'arterial' | 'local';
  /**
   * For a local street, the name of the area it was laid in; `missing` finds the pattern again by
   * it.
   */
  quarter: string;
}

interface Pattern {
  /** Metres between the long streets, and between the cross streets. */
  gap: [long: number, across: number];
  /** How far streets stray from a ruler's line, in metres. */
  stray: number;
  /** Part of the pieces that were never built. */
  missing: number;
}

const PATTERNS: Record<Quarter['style'], Pattern> = {
  bazaar: { gap: [120, 150], stray: 75, missing: 0.22 },
  colony: { gap: [150, 260], stray: 45, missing: 0.16 },
  sector: { gap: [160, 320], stray: 0, missing: 0.12 },
  industry: { gap: [300, 420], stray: 0, missing: 0.1 },
  campus: { gap: [420, 480], stray: 120, missing: 0.1 },
  village: { gap: [130, 170], stray: 60, missing: 0.25 },
};

export interface Town extends Web {
  streets: Street[];
  /** The quarters' outlines. */
  areas: { name: string; style: Quarter['style']; ring: XY[] }[];
}

export function buildTown(): Town {
  const streets: Street[] = [];
  // `push` returns the new length, so one less is the index just filled, the same number as `id`.
  const street = (name: string, kind: Street['class'], quarter: string) =>
    streets.push({ id: streets.length, name, class: kind, quarter }) - 1;
  const strokes: Stroke[] = roads.map(({ name, class: kind, line }) => ({
    street: street(name, kind, ''),
    line,
  }));

  // The river parts quarters too, though nobody drives on it.
  const outlines = weave([...strokes, { street: -1, line: river.line }]);
  // Short stubs go first, as `blocks` would trace them there and back as spikes in a ring. The
  // river's -1 stays in this first web, because `strokes` itself never receives it.
  const rings = blocks(tidy(outlines)).filter((ring) => areaOf(ring) < 15e6);
  const areas = [
    ...quarters.flatMap(({ name, at, style }) => {
      // A quarter whose point lies in no remaining ring is left out, and so gets no local streets.
      const ring = rings.find((candidate) => inside(at, candidate));
      return ring ? [{ name, style, ring }] : [];
    }),
    ...villages.map(({ name, at, radius }, seed) => ({
      name,
      style: 'village' as const,
      ring: Array.from({ length: 24 }, (_, i): XY => {
        const angle = (i / 24) * 2 * Math.PI;
        // The noise is read along a circle, so the outline meets itself without a step after the
        // last point.
        const r = radius * (1 + 0.25 * noise(Math.cos(angle) * 1.5, Math.sin(angle) * 1.5, seed));
        return [at[0] + r * Math.cos(angle), at[1] + r * Math.sin(angle)];
      }),
    })),
  ];

  const nameOf = streetNames();
  // The seed is the area's position in the list, so inserting one shifts the draws of those behind
  // it.
  for (const [seed, area] of areas.entries())
    for (const line of layStreets(area.ring, PATTERNS[area.style], seed))
      strokes.push({ street: street(nameOf(area.style, area.name), 'local', area.name), line });

  const missing = (edge: Edge, n: number) => {
    const { class: kind, quarter } = streets[edge.street];
    const area = kind === 'local' && areas.find(({ name }) => name === quarter);
    return !!area && random(n, 5) < PATTERNS[area.style].missing;
  };
  const web = weave(strokes);
  // Dropping pieces can leave new stubs and islands, so `tidy` has to come after it.
  return { ...tidy({ ...web, edges: web.edges.filter((e, n) => !missing(e, n)) }), streets, areas };
}

const nearTown = (line: readonly XY[]) => line.filter(([x, y]) => Math.hypot(x, y) < 12_000);
const [water, rails] = [nearTown(river.line), nearTown(railway.line)];
const openGround = [lake, ...parks].map(({ ring }) => ring);
const free = (p: XY) =>
  !openGround.some((ring) => inside(p, ring)) &&
  !nearestOn(water, p, RIVER_WIDTH / 2 + 45) &&
  !nearestOn(rails, p, RAIL_GAP);

/** Two families of streets across a block, cut where water, rails or a bigger road are near. */
function layStreets(ring: readonly XY[], { gap, stray }: Pattern, seed: number): XY[][] {
  // Repeating the first corner closes the ring, so its last side counts and `runsBeside` can read
  // `segment + 1`.
  const border = [...ring, ring[0]];
  // The streets follow the block's longest straight side.
  const corners = ring.filter((_, i) => i % 4 === 0);
  const side = corners
    .map((a, i) => [a, corners[(i + 1) % corners.length]] as const)
    .reduce((best, pair) => (distance(...pair) > distance(...best) ? pair : best));
  const angle = Math.atan2(side[1][1] - side[0][1], side[1][0] - side[0][0]);
  const [cos, sin] = [Math.cos(angle), Math.sin(angle)];
  const origin = ring[0];
  // Coordinates along and across that side, needed only for the ranges; `spot` turns them back.
  // With the side pointing north, a point 100 m north of the origin becomes [100, 0].
  const turned = ring.map(([x, y]) => {
    const [dx, dy] = [x - origin[0], y - origin[1]];
    return [dx * cos + dy * sin, dy * cos - dx * sin];
  });
  const range = (axis: 0 | 1) => {
    const all = turned.map((p) => p[axis]);
    return [Math.min(...all), Math.max(...all)];
  };

  // The shift depends on the place and not on the street, so neighbouring streets bend together.
  // Zero stray leaves them straight.
  const bend = ([x, y]: XY): XY => [
    x + stray * noise(x / 420, y / 420, seed),
    y + stray * noise(x / 420, y / 420, seed + 500),
  ];
  const spot = (axis: 0 | 1, across: number, along: number): XY => {
    const [u, v] = axis ? [across, along] : [along, across];
    return bend([origin[0] + u * cos - v * sin, origin[1] + u * sin + v * cos]);
  };

  const lines: XY[][] = [];
  for (const axis of [0, 1] as const) {
    const [first, last] = range(axis ? 0 : 1);
    const [start, end] = range(axis);
    // Counts strips, with a street between each two: 600 m at a gap of 150 gives 4 strips and
    // streets near 150, 300 and 450. Under one and a half gaps there is one strip and no street.
    const count = Math.max(1, Math.round((last - first) / gap[axis]));
    for (let k = 1; k < count; k++) {
      // At most 0.175 of a strip either way for draws from 0 to 1, so neighbours stay at least
      // 0.65 of a strip apart before bending.
      const jitter = stray ? (random(seed, axis, k) - 0.5) * 0.35 : 0;
      const across = first + ((k + jitter) / count) * (last - first);
      let line: XY[] = [];
      const finish = () => {
        if (line.length > 1 && lengthOf(line) > 60) lines.push(line);
        line = [];
      };
      let before: XY | null = null;
      for (let along = start - 60; along <= end + 60; along += 30) {
        const p = spot(axis, across, along);
        const open = inside(p, ring) && free(p) && !runsBeside(border, p, before);
        if (open) {
          // Starts one step outside the ring, because `weave` makes a junction only where lines
          // really cross or touch. After water or rails `before` is inside, and the street starts
          // short of them.
          if (!line.length && before && !inside(before, ring)) line.push(before);
          line.push(p);
        } else {
          // Reach over the border, so that the street meets the road there.
          if (line.length && !inside(p, ring)) line.push(p);
          finish();
        }
        before = p;
      }
      finish();
    }
  }
  return lines;
}

/** Whether a street would run right next to the road around the block. */
function runsBeside(border: readonly XY[], p: XY, before: XY | null): boolean {
  const near = before && nearestOn(border, p, 65);
  if (!near) return false;
  const [a, b] = [border[near.segment], border[near.segment + 1]];
  // The cosine of the angle between street and border, times both lengths. Above 0.8 means within
  // about 37 degrees, in either direction; a street at 45 degrees gives 0.71 and may reach the
  // border.
  const dot = (b[0] - a[0]) * (p[0] - before[0]) + (b[1] - a[1]) * (p[1] - before[1]);
  return Math.abs(dot) > 0.8 * distance(a, b) * distance(before, p);
}

/** Takes away stubs and whatever has no way to the rest of the town. */
function tidy({ nodes, edges }: Web): Web {
  let kept = edges;
  // Removing a stub can expose another. In a branch of 200, 100 and 90 m the 90 goes first, then
  // the 100; the 200 stays, being over 130.
  for (let again = true; again;) {
    const degree = new Uint8Array(nodes.length);
    for (const { a, b } of kept) {
      degree[a]++;
      degree[b]++;
    }
    const rest = kept.filter(
      ({ a, b, length }) => length > 130 || (degree[a] > 1 && degree[b] > 1),
    );
    again = rest.length < kept.length;
    kept = rest;
  }

  const group = nodes.map((_, i) => i);
  const root = (i: number): number => (group[i] === i ? i : (group[i] = root(group[i])));
  for (const { a, b } of kept) group[root(a)] = root(b);
  // The part to keep is the one with the first surviving edge, not the largest by count, so the
  // order of strokes matters. At least one edge must survive.
  const main = root(kept[0].a);
  kept = kept.filter(({ a }) => root(a) === main);

  const renamed = new Map<number, number>();
  // Nodes are numbered as they are first met, so the map's key order is the new node order: a
  // first edge from 7 to 3 becomes 0 to 1.
  const rename = (n: number) => renamed.get(n) ?? (renamed.set(n, renamed.size), renamed.size - 1);
  kept = kept.map((edge) => ({ ...edge, a: rename(edge.a), b: rename(edge.b) }));
  return { nodes: [...renamed.keys()].map((n) => nodes[n]), edges: kept };
}
