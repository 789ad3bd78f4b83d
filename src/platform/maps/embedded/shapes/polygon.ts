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

  protected handles(): Handle[] {
    const corners = this.path.all();
    const end = () => this.path.drop();
    return corners.flatMap((at, i) => [
      {
        name: `Corner ${i + 1}`,
        at,
        move: (to) => this.path.drag(i, to),
        end,
        remove: corners.length > 3 ? () => this.path.removeAt(i) : undefined,
      },
      {
        name: `New corner after ${i + 1}`,
        becomes: `Corner ${i + 2}`,
        at: halfway(at, corners[(i + 1) % corners.length]),
        move: (to) => this.path.drag(i + 1, to, true),
        end,
      },
    ]);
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
