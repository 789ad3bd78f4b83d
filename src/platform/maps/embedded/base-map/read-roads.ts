/*
 * Turns the GeoJSON answer of the roads service into things on the mercator square. Features are
 * first split into simple shapes, then handed to the joining step, and what comes back is copied
 * end to end into one shared array in which each thing keeps only its range.
 */
import type { FeatureCollection, Geometry } from 'geojson';
import { mercatorX, mercatorY } from '../mercator';
import { boxOf } from './box';
import { joinPieces } from './join';
import type { Thing } from './roads';

/** Every line in one array: thousands of small ones would take long to hand over. */
export interface RoadData {
  xy: Float64Array;
  /**
   * The range counts numbers, not points, and `to` is exclusive: after a line of 2 points, one of
   * 3 points has from 4 and to 10.
   */
  things: (Omit<Thing, 'xy'> & { from: number; to: number })[];
  /** What the service says of the origin of its roads. */
  attribution: string;
}

/** The answer of the roads service. */
export function readRoads(roads: FeatureCollection & { attribution?: string }): RoadData {
  const things = joinPieces(
    roads.features.flatMap(({ geometry, properties }) =>
      thingsOf(geometry, String(properties?.['class']), String(properties?.['name'] ?? '')),
    ),
  );
  const data: RoadData = {
    xy: new Float64Array(things.reduce((sum, { xy }) => sum + xy.length, 0)),
    things: [],
    attribution: roads.attribution ?? '',
  };
  let from = 0;
  for (const { xy, ...thing } of things) {
    data.xy.set(xy, from);
    data.things.push({ ...thing, from, to: from + xy.length });
    from += xy.length;
  }
  return data;
}

function thingsOf(geometry: Geometry | null, kind: string, name: string): Thing[] {
  const thing = (shape: Thing['shape'], points: number[][]): Thing => {
    const xy = new Float64Array(points.length * 2);
    points.forEach(([lng, lat], i) => xy.set([mercatorX(lng), mercatorY(lat)], 2 * i));
    return { shape, kind, name, xy, box: boxOf(xy) };
  };
  switch (geometry?.type) {
    case 'Point':
      return [thing('point', [geometry.coordinates])];
    case 'LineString':
      return [thing('line', geometry.coordinates)];
    case 'MultiLineString':
      return geometry.coordinates.map((line) => thing('line', line));
    case 'Polygon':
      // Only the outer ring is kept, so holes in an area are lost.
      return [thing('area', geometry.coordinates[0])];
    case 'MultiPolygon':
      return geometry.coordinates.map(([ring]) => thing('area', ring));
    default:
      // A feature without geometry, or of another type such as MultiPoint, adds nothing.
      return [];
  }
}
