import type { LatLng as Point, Path as PathOfPoints, Pos } from '../types';
import { Events } from './events';
import { plain, toLatLng, type PlainPos } from './geo';

/** The points of a line or polygon. Events: `insert_at(i)`, `set_at(i, old)`, `remove_at(i, old)`. */
export class Path extends Events implements PathOfPoints {
  private readonly points: PlainPos[];
  /** The point that the user is moving. It had no place before if it is a new one. */
  private held?: { i: number; old?: Point };

  constructor(
    points: Pos[],
    private readonly changed: () => void,
  ) {
    super();
    this.points = points.map(plain);
  }

  all(): readonly PlainPos[] {
    return this.points;
  }
  getLength(): number {
    return this.points.length;
  }
  getAt(i: number): Point {
    return toLatLng(this.points[i]);
  }
  insertAt(i: number, pos: Pos): void {
    this.points.splice(i, 0, plain(pos));
    this.changed();
    this.fire('insert_at', i);
  }
  setAt(i: number, pos: Pos): void {
    const old = this.getAt(i);
    this.points[i] = plain(pos);
    this.changed();
    this.fire('set_at', i, old);
  }
  removeAt(i: number): void {
    const old = this.getAt(i);
    this.points.splice(i, 1);
    this.changed();
    this.fire('remove_at', i, old);
  }

  /** Each of the user's steps shows at once; `drop` tells of all of them. */
  drag(i: number, to: PlainPos, isNew = false): void {
    this.held ??= { i, old: isNew ? undefined : this.getAt(i) };
    this.points.splice(i, isNew ? 0 : 1, to);
    this.changed();
  }
  drop(): void {
    if (!this.held) return;
    const { i, old } = this.held;
    this.held = undefined;
    if (old) this.fire('set_at', i, old);
    else this.fire('insert_at', i);
  }

  /** Takes back all of them. */
  putBack(): void {
    if (!this.held) return;
    const { i, old } = this.held;
    this.held = undefined;
    this.points.splice(i, 1, ...(old ? [plain(old)] : []));
    this.changed();
  }

  /** All points at once, when the whole shape is dragged. */
  replace(move: (point: PlainPos) => PlainPos): void {
    this.points.splice(0, Infinity, ...this.points.map(move));
    this.changed();
  }
}
