import type { Rectangle, ShapeOptions } from '../../types';
import { LatLngBounds, type PlainPos } from '../geo';
import { EmbeddedShape } from './shape';

export interface Box {
  north: number;
  south: number;
  east: number;
  west: number;
}

export class EmbeddedRectangle extends EmbeddedShape implements Rectangle {
  readonly kind = 'Rectangle';
  private box: Box;

  constructor(options: ShapeOptions & { bounds: Box }) {
    super(options);
    this.box = { ...options.bounds };
    this.finish();
  }

  getBounds(): LatLngBounds {
    const { north, south, east, west } = this.box;
    return new LatLngBounds().extend({ lat: south, lng: west }).extend({ lat: north, lng: east });
  }

  protected outline(): PlainPos[] {
    const { north, south, east, west } = this.box;
    return [
      { lat: north, lng: west },
      { lat: north, lng: east },
      { lat: south, lng: east },
      { lat: south, lng: west },
    ];
  }
}
