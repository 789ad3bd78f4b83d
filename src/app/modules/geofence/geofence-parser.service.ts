import { Injectable } from '@angular/core';

import type { Circle, LatLng, Polygon, Rectangle } from '../../../platform/maps';
import type { GeofenceOverlay, GeofenceShape } from '../../entity';

type Coordinates = GeofenceShape['coordinates'];
type StoredPoint = Coordinates[number][number];

/** What a stored circle without a readable radius is drawn with, in metres. */
const DEFAULT_RADIUS = 200;

/** Turns a shape on the map into the stored one, and back. */
@Injectable({ providedIn: 'root' })
export class GeofenceParserService {
  googleToPolygon(polygon: Polygon): GeofenceShape {
    const path = polygon.getPath();
    const ring = Array.from({ length: path.getLength() }, (_, i) => storedPoint(path.getAt(i)));
    return { type: 'polygon', coordinates: [ring] };
  }

  googleToCircle(circle: Circle): GeofenceShape {
    return {
      type: 'circle',
      coordinates: [[storedPoint(circle.getCenter())]],
      radius: String(circle.getRadius()),
    };
  }

  /** Clockwise from the north-west corner, and back to it. */
  googleToRectangle(rectangle: Rectangle): GeofenceShape {
    const bounds = rectangle.getBounds();
    const [north, east] = storedPoint(bounds.getNorthEast());
    const [south, west] = storedPoint(bounds.getSouthWest());
    const ring: StoredPoint[] = [
      [north, west],
      [north, east],
      [south, east],
      [south, west],
      [north, west],
    ];
    return { type: 'rectangle', coordinates: [ring] };
  }

  polygonToGoogle(coordinates: Coordinates): GeofenceOverlay {
    return { type: 'polygon', paths: this.toLatLong(coordinates[0]) };
  }

  /** Whole metres. */
  circleToGoogle(coordinates: Coordinates, radius?: string): GeofenceOverlay {
    const [metres = DEFAULT_RADIUS] = /^\d+/.exec(radius ?? '') ?? [];
    return {
      type: 'circle',
      paths: this.toLatLong(coordinates[0]),
      radius: Number(metres),
    };
  }

  rectangleToGoogle([ring]: Coordinates): GeofenceOverlay {
    const [[north, west], [, east], [south]] = ring;
    return { type: 'rectangle', bounds: { north, south, east, west } };
  }

  toLatLong(ring: StoredPoint[]): { lat: number; lng: number }[] {
    return ring.map(([lat, lng]) => ({ lat, lng }));
  }
}

/** A shape that was dragged over the date line may have gone on counting beyond 180 degrees. */
function storedPoint(at: LatLng): StoredPoint {
  const lng = at.lng();
  return [at.lat(), lng - 360 * Math.round(lng / 360)];
}
