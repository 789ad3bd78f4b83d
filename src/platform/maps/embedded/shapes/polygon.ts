import type { Polygon, Pos, ShapeOptions } from '../../types';
import { Path } from '../path';
import { EmbeddedShape } from './shape';

export class EmbeddedPolygon extends EmbeddedShape implements Polygon {
  readonly kind = 'Polygon';
  private readonly path: Path;

  constructor(options: ShapeOptions & { paths: Pos[] }) {
    super(options);
    this.path = new Path(options.paths, () => this.reshaped());
    this.finish();
  }

  getPath(): Path {
    return this.path;
  }

  protected outline() {
    return this.path.all();
  }
}
