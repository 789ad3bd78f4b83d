/*
 * Finds the quickest ways over a net of roads, whose edges have lines running from node `a` to
 * node `b`. The constructor sorts the edges into square cells and works out what each costs in
 * seconds; `nearest` uses the cells to put a point on a road as a Spot. Between two Spots,
 * `search` spreads out from the start and leaves a Tree of costs, and `follow` walks that tree
 * back from the goal and cuts the lines into a Way. `knownWay` keeps its trees as long as the
 * Network lives, so nodes and edges must not change after it is built.
 */
import { distance, mix, nearestOn, type XY } from './geometry';
import type { Edge, Web } from './weave';

/** A place on a road: so many metres along an edge. */
export interface Spot {
  /**
   * `along` counts from the edge's node `a`, whichever way one drives.
   */
  edge: number;
  along: number;
  xy: XY;
}

/** A way through the net: whole edges or parts of them, in driving order. */
export interface Way {
  /** `line` runs in driving order. */
  pieces: { edge: number; line: XY[] }[];
  metres: number;
}

/** The cheapest way from one spot to every node. */
interface Tree {
  from: Spot;
  cost: Float64Array;
  /** The edge one arrives by; -1 at the two ends of the first edge. */
  by: Int32Array;
}

const CELL = 250;

export class Network {
  readonly nodes: readonly XY[];
  readonly edges: readonly Edge[];
  /** The edges at each node. */
  readonly arms: readonly number[][];
  private readonly cells = new Map<number, number[]>();
  private readonly trees = new Map<string, Tree>();
  private readonly seconds: Float64Array;
  private readonly topSpeed: number;

  /** `speedOf` gives the metres per second that one may plan with on an edge. */
  constructor(web: Web, speedOf: (edge: Edge) => number) {
    this.nodes = web.nodes;
    this.edges = web.edges;
    const arms: number[][] = web.nodes.map(() => []);
    web.edges.forEach(({ a, b, line }, e) => {
      arms[a].push(e);
      arms[b].push(e);
      for (let i = 1; i < line.length; i++) {
        // Samples at most half a cell apart enter the edge in the cells it passes: a segment of
        // 300 metres is cut into 3 pieces and gives 4 samples.
        const pieces = Math.ceil(distance(line[i - 1], line[i]) / (CELL / 2));
        for (let k = 0; k <= pieces; k++) {
          const id = this.cellOf(mix(line[i - 1], line[i], k / pieces));
          // Edges come one after another, so if this one is already in the cell it is the last
          // there, and looking at the last is enough.
          const cell = this.cells.get(id);
          if (!cell) this.cells.set(id, [e]);
          else if (cell[cell.length - 1] !== e) cell.push(e);
        }
      }
    });
    this.arms = arms;
    // Every junction costs a few seconds, which keeps long ways on the bigger roads.
    this.seconds = Float64Array.from(web.edges, (edge) => edge.length / speedOf(edge) + 4);
    // The search divides by the highest speed of all, so that its estimate does not exceed the
    // real cost.
    this.topSpeed = Math.max(...web.edges.map(speedOf));
  }

  /**
   * Packs column and row into one number: (600, -100) is column 2, row -1, which gives 200,005.
   * Cells stay distinct as long as their rows are less than 100,003 apart.
   */
  private cellOf([x, y]: XY, di = 0, dj = 0): number {
    return (Math.floor(x / CELL) + di) * 100_003 + Math.floor(y / CELL) + dj;
  }

  /** The nearest road, if there is one within `reach` metres. */
  nearest(p: XY, reach = 1000, accept: (edge: Edge) => boolean = () => true): Spot | null {
    let best: Spot | null = null;
    let least = reach;
    const rings = Math.ceil(reach / CELL);
    // Goes outwards in square rings. The point may stand at the border of its own cell, so ring 2
    // can begin just 250 metres away: after a find at 200 metres, ring 1 is still searched and
    // ring 2 is not.
    for (let ring = 0; ring <= rings && (ring - 1) * CELL < least; ring++)
      for (let di = -ring; di <= ring; di++)
        for (let dj = -ring; dj <= ring; dj += Math.abs(di) === ring ? 1 : 2 * ring || 1)
          for (const e of this.cells.get(this.cellOf(p, di, dj)) ?? []) {
            // The best gap so far is the new reach, so each foot that comes back is nearer than
            // the last one.
            const foot = accept(this.edges[e]) && nearestOn(this.edges[e].line, p, least);
            if (!foot) continue;
            least = foot.gap;
            best = { edge: e, along: this.metresTo(e, foot.segment, foot.part), xy: foot.spot };
          }
    return best;
  }

  spotOn(edge: number, along: number): Spot {
    const line = this.part(edge, 0, along);
    return { edge, along, xy: line[line.length - 1] };
  }

  private metresTo(e: number, segment: number, part: number): number {
    const { line } = this.edges[e];
    let metres = part * distance(line[segment], line[segment + 1]);
    for (let i = 0; i < segment; i++) metres += distance(line[i], line[i + 1]);
    return metres;
  }

  /** The quickest way, or null when there is none. */
  way(from: Spot, to: Spot): Way | null {
    return this.follow(this.search(from, to), to);
  }

  /** The same for places that are asked for again and again. */
  knownWay(from: Spot, to: Spot): Way | null {
    // Spots within the same rounded metre share a tree, and the way then starts at the spot that
    // made it. Each tree holds two numbers per node and is never dropped.
    const key = `${from.edge}:${Math.round(from.along)}`;
    let tree = this.trees.get(key);
    if (!tree) this.trees.set(key, (tree = this.search(from)));
    return this.follow(tree, to);
  }

  /** A*, or with no goal the ways to everywhere. */
  private search(from: Spot, goal?: Spot): Tree {
    const cost = new Float64Array(this.nodes.length).fill(Infinity);
    const by = new Int32Array(this.nodes.length).fill(-1);
    // Seconds in a straight line at top speed. With no goal it is 0, and nodes are settled in
    // order of cost alone.
    const rest = (n: number) => (goal ? distance(this.nodes[n], goal.xy) / this.topSpeed : 0);
    const queue = new Queue();
    const { a, b, length } = this.edges[from.edge];
    for (const [node, metres] of [
      [a, from.along],
      [b, length - from.along],
    ]) {
      // The first edge costs only the share that is driven: 25 metres along an edge of 100 metres
      // and 14 seconds, `a` starts at 3.5 and `b` at 10.5.
      cost[node] = (metres / length) * this.seconds[from.edge];
      queue.add(node, cost[node] + rest(node));
    }
    const ends = goal && [this.edges[goal.edge].a, this.edges[goal.edge].b];
    // The goal can be entered from both ends of its edge, so the search goes on until both are
    // settled. The Set counts them once if they are the same node; with no goal the search runs
    // until the queue is empty.
    let open = ends ? new Set(ends).size : Infinity;
    const done = new Uint8Array(this.nodes.length);
    for (let node = queue.next(); node >= 0 && open; node = queue.next()) {
      // A node is queued again whenever a cheaper way to it turns up; the dearer copies come out
      // later and are skipped.
      if (done[node]) continue;
      done[node] = 1;
      if (ends?.includes(node)) open--;
      for (const e of this.arms[node]) {
        const edge = this.edges[e];
        const next = edge.a === node ? edge.b : edge.a;
        const total = cost[node] + this.seconds[e];
        if (total >= cost[next]) continue;
        cost[next] = total;
        by[next] = e;
        queue.add(next, total + rest(next));
      }
    }
    return { from, cost, by };
  }

  private follow({ from, cost, by }: Tree, to: Spot): Way | null {
    const last = this.edges[to.edge];
    const end = this.seconds[to.edge] / last.length;
    const viaA = cost[last.a] + to.along * end;
    const viaB = cost[last.b] + (last.length - to.along) * end;
    // On one edge the direct stretch wins unless going round is quicker. From 30 to 70 on an edge
    // of 100, it is 40 metres against 100 by way of `a`.
    if (from.edge === to.edge && Math.abs(from.along - to.along) * end <= Math.min(viaA, viaB))
      return wayOf([{ edge: to.edge, line: this.part(to.edge, from.along, to.along) }]);
    // Infinity at both ends means that no road leads there from the start.
    if (!Number.isFinite(Math.min(viaA, viaB))) return null;

    const first = this.edges[from.edge];
    let node = viaA <= viaB ? last.a : last.b;
    // Pieces are gathered from the goal back to the start and turned round at the end, but each
    // line already runs in driving order.
    const pieces = [
      { edge: to.edge, line: this.part(to.edge, node === last.a ? 0 : last.length, to.along) },
    ];
    for (; by[node] >= 0;) {
      const e = by[node];
      const { a, b, line } = this.edges[e];
      // `reverse` works in place, hence the copy. Driven from `a` to `b`, the piece is the edge's
      // own line, so users of a Way must not alter it.
      pieces.push({ edge: e, line: node === b ? line : line.slice().reverse() });
      node = node === b ? a : b;
    }
    const start = node === first.a ? 0 : first.length;
    pieces.push({ edge: from.edge, line: this.part(from.edge, from.along, start) });
    return wayOf(pieces.reverse());
  }

  /** The stretch of an edge between two distances along it, backwards if need be. */
  private part(e: number, from: number, to: number): XY[] {
    if (from > to) return this.part(e, to, from).reverse();
    const { line } = this.edges[e];
    const cut: XY[] = [];
    let walked = 0;
    for (let i = 1; i < line.length; i++) {
      const step = distance(line[i - 1], line[i]);
      // Cuts at both distances and keeps the points between: from 50 to 150 on points at 0, 100
      // and 200 gives 50, 100, 150. `step || 1` avoids dividing by zero where two points coincide.
      if (!cut.length && from <= walked + step)
        cut.push(mix(line[i - 1], line[i], (from - walked) / (step || 1)));
      if (cut.length) {
        // The last segment closes the cut even if `to` lies beyond the line's end, and the share
        // is then held at 1.
        if (to <= walked + step || i === line.length - 1) {
          cut.push(mix(line[i - 1], line[i], Math.min(1, (to - walked) / (step || 1))));
          break;
        }
        cut.push(line[i]);
      }
      walked += step;
    }
    return cut;
  }
}

function wayOf(pieces: Way['pieces']): Way {
  let metres = 0;
  for (const { line } of pieces)
    for (let i = 1; i < line.length; i++) metres += distance(line[i - 1], line[i]);
  return { pieces, metres };
}

/** A binary heap, cheapest first. */
class Queue {
  /**
   * Nodes and costs share an index, and the children of i are at 2i + 1 and 2i + 2. No entry costs
   * less than its parent.
   */
  private readonly nodes: number[] = [];
  private readonly costs: number[] = [];

  add(node: number, cost: number): void {
    let i = this.nodes.length;
    while (i > 0) {
      const up = (i - 1) >> 1;
      if (this.costs[up] <= cost) break;
      this.nodes[i] = this.nodes[up];
      this.costs[i] = this.costs[up];
      i = up;
    }
    this.nodes[i] = node;
    this.costs[i] = cost;
  }

  /** -1 when nothing is left. */
  next(): number {
    if (!this.nodes.length) return -1;
    const first = this.nodes[0];
    // The last entry fills the gap at the top and sinks until neither child is cheaper. If it was
    // the only one, it is `first` itself and nothing needs moving.
    const node = this.nodes.pop()!;
    const cost = this.costs.pop()!;
    const size = this.nodes.length;
    if (!size) return first;
    let i = 0;
    for (;;) {
      let down = 2 * i + 1;
      if (down >= size) break;
      if (down + 1 < size && this.costs[down + 1] < this.costs[down]) down++;
      if (this.costs[down] >= cost) break;
      this.nodes[i] = this.nodes[down];
      this.costs[i] = this.costs[down];
      i = down;
    }
    this.nodes[i] = node;
    this.costs[i] = cost;
    return first;
  }
}
