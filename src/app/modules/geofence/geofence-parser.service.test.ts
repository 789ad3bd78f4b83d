import type { Circle, Polygon, Rectangle } from '../../../platform/maps';
import { GeofenceParserService } from './geofence-parser.service';

const parser = new GeofenceParserService();
/**
 * Latitude and longitude are methods, as on the map's own points.
 */
const point = (lat: number, lng: number) => ({ lat: () => lat, lng: () => lng });

it('stores shapes latitude first, in one ring, and reads them back', () => {
  const corners = [point(28.5, 77), point(28.4, 77.1), point(28.4, 77)];
  // The parser walks the path by length and index, so these two methods are enough.
  const path = { getLength: () => 3, getAt: (i: number) => corners[i] };
  const polygon = parser.googleToPolygon({ getPath: () => path } as unknown as Polygon);
  expect(polygon).toEqual({
    type: 'polygon',
    coordinates: [
      [
        [28.5, 77],
        [28.4, 77.1],
        [28.4, 77],
      ],
    ],
  });
  expect(parser.polygonToGoogle(polygon.coordinates).paths?.[1]).toEqual({ lat: 28.4, lng: 77.1 });

  // Two opposite corners are given; the other two are combined from their latitudes and
  // longitudes.
  const bounds = { getNorthEast: () => point(28.5, 77.1), getSouthWest: () => point(28.4, 77) };
  const rectangle = parser.googleToRectangle({ getBounds: () => bounds } as unknown as Rectangle);
  // Five points for four corners, because the ring closes on its first one.
  expect(rectangle.coordinates[0]).toEqual([
    [28.5, 77],
    [28.5, 77.1],
    [28.4, 77.1],
    [28.4, 77],
    [28.5, 77],
  ]);
  expect(parser.rectangleToGoogle(rectangle.coordinates)).toEqual({
    type: 'rectangle',
    bounds: { north: 28.5, south: 28.4, east: 77.1, west: 77 },
  });

  // The fraction survives in the stored text, though drawing it again drops it, as the table below
  // shows.
  const drawn = { getCenter: () => point(28.5, 77), getRadius: () => 523.98 };
  const circle = parser.googleToCircle(drawn as unknown as Circle);
  expect(circle).toEqual({ type: 'circle', coordinates: [[[28.5, 77]]], radius: '523.98' });
});

// The leading digits count, so 523.98 is cut to 523 and not rounded; text without them falls back
// to 200.
it.each([
  ['523.98', 523],
  ['200', 200],
  ['wide', 200],
  [undefined, 200],
])('draws a circle that is stored with the radius %s with %s m', (radius, metres) => {
  expect(parser.circleToGoogle([[[28.5, 77]]], radius)).toEqual({
    type: 'circle',
    paths: [{ lat: 28.5, lng: 77 }],
    radius: metres,
  });
});
