/*
 * Draws a circle as a ring of points computed from a centre and a radius in metres, with handles
 * to change either. Each change ends in `reshaped()`, while events wait for `end` or `shifted`.
 */
import type { Circle, LatLng, Pos, ShapeOptions } from '../../types';
import { destination, distanceM, plain, toLatLng, type PlainPos } from '../geo';
import type { Handle } from './handles';
import { EmbeddedShape, type Shift } from './shape';

const CORNERS = 180;
const SIDES = ['north', 'east', 'south', 'west'];

export class EmbeddedCircle extends EmbeddedShape implements Circle {
  readonly kind = 'Circle';
  private center: PlainPos;
  private radiusM: number;

  constructor(options: ShapeOptions & { center: Pos; radius: number }) {
    super(options);
    this.center = plain(options.center);
    this.radiusM = options.radius;
    // Comes last, because `outline` and `handles` read both fields.
    this.show();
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

  protected handles(): Handle[] {
    // Taken when the list is built. A drag keeps the handle it began with, so `back` restores the
    // circle as it was then.
    const { center: middle, radiusM } = this;
    const back = () => {
      Object.assign(this, { center: middle, radiusM });
      this.reshaped();
    };
    const sides = SIDES.map((side, i) => ({
      name: `Radius ${side}`,
      at: destination(this.center, this.radiusM, i * 90),
      move: (to: PlainPos) => {
        // Never below 1 m, even with the pointer on the centre.
        this.radiusM = Math.max(1, distanceM(this.center, to));
        this.reshaped();
      },
      end: () => this.fire('radius_changed'),
      back,
    }));
    const center = {
      name: 'Centre',
      at: this.center,
      move: (to: PlainPos) => this.shift(() => to),
      end: () => this.shifted(),
      back,
    };
    // The centre comes first, so it gets room before the sides when they crowd together.
    return [center, ...sides];
  }

  protected shift(move: Shift): void {
    this.center = move(this.center);
    this.reshaped();
  }

  protected shifted(): void {
    this.fire('center_changed');
  }
}
