/*
 * Turns drawn lines into a graph and finds the areas it encloses. `weave` asks `crossings` where
 * strokes meet, cuts each stroke there, and merges nearby cuts into shared nodes before dropping
 * duplicate edges. `blocks` then walks both sides of every edge to trace rings. It relies on edge
 * lines beginning and ending exactly at their nodes, which `weave` ensures.
 */
import { areaOf, distance, heading, lengthOf, mix, turn, type XY } from './geometry';

/** A line drawn on the map, and which street it belongs to. */
export interface Stroke {
  street: number;
  line: readonly XY[];
}

export interface Edge {
  a: number;
  b: number;
  street: number;
  /** From node `a` to node `b`. */
  line: XY[];
  length: number;
}

export interface Web {
  nodes: XY[];
  edges: Edge[];
}

/** Crossings closer than this are one junction. */
const JUNCTION = 14;
const CELL = 150;

/** Joins drawn lines into a net: a node wherever two lines meet, an edge between neighbours. */
export function weave(strokes: readonly Stroke[]): Web {
  const nodes: XY[] = [];
  const nodeCells = new Map<number, number[]>();
  // Cells whose keys happen to coincide only add candidates, since distance or intersection is
  // still tested.
  const key = (i: number, j: number) => i * 100_003 + j;
  // Cells are as wide as the junction distance, so the nine around a point hold every node near
  // enough. Nodes never move: of points at 0, 10 and 20 m, the second joins the first and the
  // third starts a new node.
  const nodeAt = (p: XY): number => {
    const [i, j] = [Math.floor(p[0] / JUNCTION), Math.floor(p[1] / JUNCTION)];
    for (let di = -1; di <= 1; di++)
      for (let dj = -1; dj <= 1; dj++)
        for (const n of nodeCells.get(key(i + di, j + dj)) ?? [])
          if (distance(nodes[n], p) < JUNCTION) return n;
    const cell = nodeCells.get(key(i, j));
    if (cell) cell.push(nodes.length);
    else nodeCells.set(key(i, j), [nodes.length]);
    return nodes.push(p) - 1;
  };

  const cuts = crossings(strokes, key);
  const edges: Edge[] = [];
  strokes.forEach(({ street, line }, s) => {
    const marks = [{ at: 0, spot: line[0] }, ...cuts[s]].sort((p, q) => p.at - q.at);
    marks.push({ at: line.length - 1, spot: line[line.length - 1] });
    let from = nodeAt(marks[0].spot);
    let points: XY[] = [nodes[from]];
    let reached = 0;
    for (const mark of marks.slice(1)) {
      // Adds the corners strictly between two marks: from 1.4 to 3.2 these are points 2 and 3.
      for (let i = Math.floor(reached) + 1; i < mark.at; i++) points.push(line[i]);
      reached = mark.at;
      const to = nodeAt(mark.spot);
      // Back at the same node after less than 56 m is no edge; the points stay for the next one. A
      // longer loop becomes an edge from a node to itself.
      if (to === from && lengthOf(points) < 4 * JUNCTION) continue;
      points.push(nodes[to]);
      edges.push({ a: from, b: to, street, line: points, length: lengthOf(points) });
      from = to;
      points = [nodes[to]];
    }
  });
  return { nodes, edges: withoutTwins(edges) };
}

/** Where each stroke meets another; `at` counts its segments. */
function crossings(strokes: readonly Stroke[], key: (i: number, j: number) => number) {
  const cuts: { at: number; spot: XY }[][] = strokes.map(() => []);
  const cells = new Map<number, [stroke: number, segment: number][]>();
  strokes.forEach(({ line }, s) => {
    for (let k = 0; k + 1 < line.length; k++) {
      const [a, b] = [line[k], line[k + 1]];
      const seen: [number, number][][] = [];
      // Samples lie at most 37.5 m apart. The extra step avoids dividing by zero when both ends
      // coincide.
      const steps = Math.ceil(distance(a, b) / (CELL / 4)) + 1;
      for (let t = 0; t <= steps; t++) {
        const [x, y] = mix(a, b, t / steps);
        const id = key(Math.floor(x / CELL), Math.floor(y / CELL));
        let cell = cells.get(id);
        if (!cell) cells.set(id, (cell = []));
        if (seen.includes(cell)) continue;
        seen.push(cell);
        for (const [other, segment] of cell) {
          // A stroke crossing itself gets no node there.
          if (other === s) continue;
          const hit = cross(a, b, strokes[other].line[segment], strokes[other].line[segment + 1]);
          if (!hit) continue;
          // A quarter along segment 3 is 3.25. Segments sharing two cells can record a crossing
          // twice; `weave` then finds the same node and skips it.
          cuts[s].push({ at: k + hit.t, spot: hit.spot });
          cuts[other].push({ at: segment + hit.u, spot: hit.spot });
        }
      }
      for (const cell of seen) cell.push([s, k]);
    }
  });
  return cuts;
}

function cross(a: XY, b: XY, c: XY, d: XY) {
  const [rx, ry, sx, sy] = [b[0] - a[0], b[1] - a[1], d[0] - c[0], d[1] - c[1]];
  const size = rx * sy - ry * sx;
  // Parallel lines give no crossing, even where they overlap.
  if (Math.abs(size) < 1e-9) return null;
  // For (0,0)–(10,0) and (4,-5)–(4,5) `size` is 100, t 0.4 and u 0.5. Both ends count, so a line
  // that just touches another is joined.
  const t = ((c[0] - a[0]) * sy - (c[1] - a[1]) * sx) / size;
  const u = ((c[0] - a[0]) * ry - (c[1] - a[1]) * rx) / size;
  return t < 0 || t > 1 || u < 0 || u > 1 ? null : { t, u, spot: mix(a, b, t) };
}

/** Two lines that run into each other leave the same piece twice. */
function withoutTwins(edges: Edge[]): Edge[] {
  const seen = new Set<string>();
  return edges.filter(({ a, b, length }) => {
    // Direction is ignored and length rounded to 20 m steps, so 203 and 209 m match. The earlier
    // edge stays, and with it the earlier stroke's street.
    const id = `${Math.min(a, b)} ${Math.max(a, b)} ${Math.round(length / 20)}`;
    return !seen.has(id) && seen.add(id);
  });
}

/** The blocks between the lines, as closed rings. */
export function blocks({ nodes, edges }: Web): XY[][] {
  // Half edge 2e runs from a to b, 2e+1 back.
  const line = (h: number) => (h % 2 ? edges[h >> 1].line.slice().reverse() : edges[h >> 1].line);
  const start = (h: number) => (h % 2 ? edges[h >> 1].b : edges[h >> 1].a);
  const leaving: number[][] = nodes.map(() => []);
  for (let h = 0; h < 2 * edges.length; h++) leaving[start(h)].push(h);
  const next = (h: number) => {
    const back = h ^ 1;
    const [p, q] = line(back);
    const from = heading(p, q);
    // The sharpest left turn keeps the block at the left hand.
    const angle = (o: number) => {
      // Coming from the south at a crossroads, left is 90, ahead 180, right 270. The way back
      // counts 360, so it is taken only at a dead end.
      const [r, s] = line(o);
      return o === back ? 360 : (turn(from, heading(r, s)) + 360) % 360 || 360;
    };
    return leaving[start(back)].reduce((best, o) => (angle(o) < angle(best) ? o : best), back);
  };
  const seen = new Set<number>();
  const rings: XY[][] = [];
  for (let h = 0; h < 2 * edges.length; h++) {
    if (seen.has(h)) continue;
    const ring: XY[] = [];
    for (let at = h; !seen.has(at); at = next(at)) {
      seen.add(at);
      // The last point is left out because the next half edge starts with it.
      ring.push(...line(at).slice(0, -1));
    }
    // Blocks are walked anticlockwise and the net's outside clockwise, so this relies on the sign
    // of `areaOf`.
    if (areaOf(ring) > 0) rings.push(ring);
  }
  return rings;
}
