import type { Circle, LatLng, Pos, ShapeOptions } from '../../types';
import { destination, plain, toLatLng, type PlainPos } from '../geo';
import { EmbeddedShape } from './shape';

const CORNERS = 180;

export class EmbeddedCircle extends EmbeddedShape implements Circle {
  readonly kind = 'Circle';
  private center: PlainPos;
  private radiusM: number;

  constructor(options: ShapeOptions & { center: Pos; radius: number }) {
    super(options);
    this.center = plain(options.center);
    this.radiusM = options.radius;
    this.finish();
  }

  getCenter(): LatLng {
    return toLatLng(this.center);
  }
  getRadius(): number {
    return this.radiusM;
  }

  protected outline(): PlainPos[] {
    return Array.from({ length: CORNERS }, (_, i) =>
      destination(this.center, this.radiusM, (i * 360) / CORNERS),
    );
  }
}
