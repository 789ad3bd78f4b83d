/*
 * Shows a filled area whose corners are kept in a `Path`, and lets the user drag, add and remove
 * them. What a handle does goes to the path, and the callback given to the path leads to
 * `reshaped()`, which drops the old outline and draws anew. The handles hold only an index and
 * look up their place in the path when asked.
 */
import type { Polygon, Pos, ShapeOptions } from '../../types';
import { nearest, type PlainPos } from '../geo';
import { latitudeOf, mercatorY } from '../mercator';
import { Path } from '../path';
import type { Handle } from './handles';
import { EmbeddedShape, type Shift } from './shape';

export class EmbeddedPolygon extends EmbeddedShape implements Polygon {
  readonly kind = 'Polygon';
  private readonly path: Path;

  constructor(options: ShapeOptions & { paths: Pos[] }) {
    super(options);
    this.path = new Path(options.paths, () => this.reshaped());
    this.show();
  }

  getPath(): Path {
    return this.path;
  }

  protected outline() {
    return this.path.all();
  }

  /** Each corner, and after it the one that could be made between it and the next. */
  protected handles(): Handle[] {
    return this.path
      .all()
      .flatMap((_, i) => [new Corner(this.path, i), new NewCorner(this.path, i)]);
  }

  protected shift(move: Shift): void {
    this.path.replace(move);
  }

  protected shifted(): void {
    // `dragend` tells it all.
  }
}

/** On the map, not on the globe: there the edge is a straight line. */
const halfway = (a: PlainPos, b: PlainPos): PlainPos => ({
  lat: latitudeOf((mercatorY(a.lat) + mercatorY(b.lat)) / 2),
  lng: (a.lng + nearest(b.lng, a.lng)) / 2,
});

class Corner implements Handle {
  constructor(
    private readonly path: Path,
    private readonly i: number,
  ) {}

  get name(): string {
    return `Corner ${this.i + 1}`;
  }
  get at(): PlainPos {
    return this.path.all()[this.i];
  }
  /**
   * With three corners left there is nothing to call, so handles can't take an area below a
   * triangle.
   */
  get remove(): (() => void) | undefined {
    return this.path.getLength() > 3 ? () => this.path.removeAt(this.i) : undefined;
  }
  move(to: PlainPos): void {
    this.path.drag(this.i, to);
  }
  end(): void {
    this.path.drop();
  }
  back(): void {
    this.path.putBack();
  }
}

class NewCorner implements Handle {
  constructor(
    private readonly path: Path,
    private readonly i: number,
  ) {}

  get name(): string {
    return `New corner after ${this.i + 1}`;
  }
  /**
   * Index in the list of `handles()` of the corner this turns into. Each corner takes two entries
   * there, so the new corner after the first (i = 0) stands at 1 and becomes the corner at 2.
   */
  get becomes(): number {
    return 2 * (this.i + 1);
  }
  get at(): PlainPos {
    const corners = this.path.all();
    // After the last corner comes the first: of 4 corners, i = 3 lies between 3 and 0.
    return halfway(corners[this.i], corners[(this.i + 1) % corners.length]);
  }
  move(to: PlainPos): void {
    this.path.drag(this.i + 1, to, true);
  }
  end(): void {
    this.path.drop();
  }
  back(): void {
    this.path.putBack();
  }
}
