/*
 * Shows a filled area between two latitudes and two longitudes, with handles on its corners and
 * sides. All of it is worked out from `box`: handles write single sides into it, a drag of the
 * whole shape replaces it, and `reshaped()` then draws it. When the user lets go, `shifted()` puts
 * the sides in order and tells the listeners.
 */
import type { Rectangle, ShapeOptions } from '../../types';
import { LatLngBounds, nearest, type PlainPos } from '../geo';
import { latitudeOf, mercatorY } from '../mercator';
import type { Handle } from './handles';
import { EmbeddedShape, type Shift } from './shape';

export interface Box {
  north: number;
  south: number;
  east: number;
  west: number;
}

/**
 * The sides of the box that each handle moves. A direction left out stays as it is, and the handle
 * stands in the middle of it.
 */
const HANDLES: [name: string, lat?: 'north' | 'south', lng?: 'east' | 'west'][] = [
  ['Corner north-west', 'north', 'west'],
  ['Corner north-east', 'north', 'east'],
  ['Corner south-east', 'south', 'east'],
  ['Corner south-west', 'south', 'west'],
  ['Side north', 'north'],
  ['Side east', undefined, 'east'],
  ['Side south', 'south'],
  ['Side west', undefined, 'west'],
];

export class EmbeddedRectangle extends EmbeddedShape implements Rectangle {
  readonly kind = 'Rectangle';
  /** While a side is dragged past the one across, north may lie south of south. */
  private box: Box;

  constructor(options: ShapeOptions & { bounds: Box }) {
    super(options);
    // West 170 and east -170 are kept as 170 and 190, so the middle comes out at 180 and not at 0.
    const { east, west } = options.bounds;
    // Across the date line the east has the smaller figure.
    this.box = { ...options.bounds, east: east < west ? east + 360 : east };
    this.show();
  }

  getBounds(): LatLngBounds {
    const { north, south, east, west } = this.box;
    return new LatLngBounds(
      Math.min(south, north),
      Math.min(west, east),
      Math.max(south, north),
      Math.max(west, east),
    );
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

  protected handles(): Handle[] {
    // A copy, because `move` writes into `this.box` itself and `back` needs the figures from
    // before.
    const box = { ...this.box };
    const { north, south, east, west } = box;
    // Halfway on the map, not in degrees: between 0 and 60 north that is about 35.3, not 30.
    const middle = {
      lat: latitudeOf((mercatorY(north) + mercatorY(south)) / 2),
      lng: (east + west) / 2,
    };
    return HANDLES.map(([name, lat, lng]) => ({
      name,
      at: { lat: lat ? this.box[lat] : middle.lat, lng: lng ? this.box[lng] : middle.lng },
      move: (to) => {
        if (lat) this.box[lat] = to.lat;
        // A side at 179 dragged to -179 goes on to 181 instead of jumping around the earth.
        if (lng) this.box[lng] = nearest(to.lng, this.box[lng]);
        this.reshaped();
      },
      end: () => this.shifted(),
      back: () => {
        this.box = box;
        this.reshaped();
      },
    }));
  }

  protected shift(move: Shift): void {
    const { lat: north, lng: west } = move({ lat: this.box.north, lng: this.box.west });
    const { lat: south, lng: east } = move({ lat: this.box.south, lng: this.box.east });
    this.box = { north, south, east, west };
    this.reshaped();
  }

  protected shifted(): void {
    // Sides dragged past each other change names here: north 10 and south 20 become north 20 and
    // south 10.
    const [northEast, southWest] = [
      this.getBounds().getNorthEast(),
      this.getBounds().getSouthWest(),
    ];
    this.box = {
      north: northEast.lat(),
      east: northEast.lng(),
      south: southWest.lat(),
      west: southWest.lng(),
    };
    this.reshaped();
    this.fire('bounds_changed');
  }
}
