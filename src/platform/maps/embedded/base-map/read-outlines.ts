/*
 * Turns a TopoJSON world into coasts, shared borders and label points on the mercator square.
 * Rings are projected first and then mended where they cross the date line or circle the pole, so
 * area and label position are worked out on unbroken shapes. Borders come from arcs that two
 * countries use, which leaves coasts out.
 */
import { feature } from 'topojson-client';
import type { GeometryCollection, GeometryObject, Topology } from 'topojson-specification';
import { mercatorX, mercatorY } from '../mercator';
import { boxOf } from './box';
import type { Country, OutlineData } from './outlines';

type World = Topology<{
  land?: GeometryObject;
  countries: GeometryCollection;
}>;

/** Country outlines from a file of the `world-atlas` kind. */
export function readOutlines(world: World): OutlineData {
  const { countries, land } = world.objects;
  const rings = (object: GeometryObject): Float32Array[] => {
    const read = feature(world, object);
    return (read.type === 'FeatureCollection' ? read.features : [read]).flatMap(({ geometry }) => {
      if (geometry.type === 'Polygon') return geometry.coordinates.flatMap(ringsOf);
      if (geometry.type === 'MultiPolygon') return geometry.coordinates.flat().flatMap(ringsOf);
      return [];
    });
  };
  // Without a land object the countries' own rings serve as land.
  return {
    land: rings(land ?? countries),
    borders: sharedArcs(countries).map((arc) => {
      const line = feature(world, { type: 'LineString', arcs: [arc] }).geometry;
      return project((line as GeoJSON.LineString).coordinates);
    }),
    countries: countries.geometries.flatMap((country) => {
      const name = (country.properties as { name?: string } | undefined)?.name;
      // Countries without a name, or without a ring of any area, are left out.
      return name ? (labelPoint(name, rings(country)) ?? []) : [];
    }),
  };
}

function project(points: GeoJSON.Position[]): Float32Array {
  const xy = new Float32Array(points.length * 2);
  points.forEach(([lng, lat], i) => {
    xy[2 * i] = mercatorX(lng);
    xy[2 * i + 1] = mercatorY(lat);
  });
  return xy;
}

/** A ring across the date line is drawn at both ends of the world. */
function ringsOf(points: GeoJSON.Position[]): Float32Array[] {
  const xy = project(points);
  // Each point is moved by whole worlds to lie near the one before: after 0.997, a point at 0.003
  // becomes 1.003. The loop must run forward, as it compares with a point already moved.
  for (let i = 2; i < xy.length; i += 2) xy[i] -= Math.round(xy[i] - xy[i - 2]);
  // A ring normally ends where it began; a difference of a whole world means it went round the
  // pole.
  const around = Math.round(xy[xy.length - 2] - xy[0]);
  // Around the pole: closed along the bottom of the map.
  if (around) return [Float32Array.of(...xy, xy[xy.length - 2], 1, xy[0], 1)];
  const { x0, x1 } = boxOf(xy);
  const moved = (by: number) => xy.map((value, i) => (i % 2 ? value : value + by));
  // A ring that sticks out past 1 or below 0 gets a copy one world away, which shows the part cut
  // off at the other end.
  return [xy, ...(x1 > 1 ? [moved(-1)] : []), ...(x0 < 0 ? [moved(1)] : [])];
}

/** Lines that two countries share. */
function sharedArcs(countries: GeometryCollection): number[] {
  const owner = new Map<number, object>();
  const shared = new Set<number>();
  for (const country of countries.geometries) {
    if (!('arcs' in country)) continue;
    // Polygons and multipolygons nest their arcs to different depths; flattening brings both to
    // plain numbers.
    for (const arc of (country.arcs as unknown[]).flat(3) as number[]) {
      // A negative number means the same arc run backwards: -1 is arc 0. Neighbours often use an
      // arc in opposite directions, so both must give one key.
      const line = arc < 0 ? ~arc : arc;
      // An arc seen for the first time, or twice in one country, does not count as shared.
      if ((owner.get(line) ?? country) !== country) shared.add(line);
      owner.set(line, country);
    }
  }
  return [...shared];
}

/** The middle of the widest place near the middle of a country's largest part. */
function labelPoint(name: string, rings: Float32Array[]): Country | undefined {
  let main: Float32Array | undefined;
  let area = 0;
  for (const ring of rings) {
    // The sign only tells which way the ring runs.
    const size = Math.abs(ringArea(ring));
    if (size > area) [main, area] = [ring, size];
  }
  if (!main) return undefined;
  const { y0, y1 } = boxOf(main);
  let best = { x: 0, y: 0, width: 0, score: 0 };
  for (let part = 0.3; part <= 0.7; part += 0.05) {
    const y = y0 + part * (y1 - y0);
    const cuts = crossings(main, y);
    // Sorted crossings pair up as way in and way out, so each pair spans a stretch inside the
    // country.
    for (let i = 0; i + 1 < cuts.length; i += 2) {
      const width = cuts[i + 1] - cuts[i];
      // Width counts fully at half height and 0.8 times at the outer heights: 0.04 there scores
      // 0.032 and loses to 0.035 in the middle.
      const score = width * (1 - Math.abs(part - 0.5));
      if (score > best.score) best = { x: (cuts[i] + cuts[i + 1]) / 2, y, width, score };
    }
  }
  return { name, x: best.x, y: best.y, width: best.width, area };
}

function ringArea(xy: Float32Array): number {
  let sum = 0;
  for (let i = 0; i + 3 < xy.length; i += 2) sum += xy[i] * xy[i + 3] - xy[i + 2] * xy[i + 1];
  return sum / 2;
}

function crossings(xy: Float32Array, y: number): number[] {
  const cuts: number[] = [];
  for (let i = 0; i + 3 < xy.length; i += 2) {
    const [ax, ay, bx, by] = xy.subarray(i, i + 4);
    // Counting only one end of an edge as above makes a corner on the line count properly, and
    // level edges never reach the division.
    if (ay > y !== by > y) cuts.push(ax + ((y - ay) / (by - ay)) * (bx - ax));
  }
  return cuts.sort((a, b) => a - b);
}
