import type { LatLng as Point, Path as PathOfPoints, Pos } from '../types';
import { Events } from './events';
import { plain, toLatLng, type PlainPos } from './geo';

/** The points of a line or polygon. Events: `insert_at(i)`, `set_at(i, old)`, `remove_at(i, old)`. */
export class Path extends Events implements PathOfPoints {
  private readonly points: PlainPos[];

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

  /** For all points moved at once: the caller tells of it in its own words. */
  replace(points: PlainPos[]): void {
    this.points.splice(0, Infinity, ...points);
    this.changed();
  }
}
