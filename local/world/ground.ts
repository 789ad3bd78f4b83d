/** The town as the map draws it: ground, water, roads, names, and how fast the traffic flows. */
import type { Feature, Geometry, Position } from 'geojson';
import { vehicles } from './fleet';
import { distance, simple, toPoint, type XY } from './geometry';
import { places } from './lookup';
import { lake, parks, quarters, railway, river, RIVER_WIDTH, villages } from './plan';
import { LIMITS, streetOf, streets, town } from './roads';
import { piecesBetween } from './timeline';
import type { BBox, RoadClass, Roads, Traffic, TrafficLevel } from './types';

type Thing = Roads['features'][number];

/**
 * GeoJSON puts longitude first. Six decimals are about eleven centimetres, finer than the smallest
 * slack below.
 */
const position = (xy: XY): Position => {
  const { latitude, longitude } = toPoint(xy);
  return [Math.round(longitude * 1e6) / 1e6, Math.round(latitude * 1e6) / 1e6];
};

/** The pieces of each street that follow one another, joined, so that names have room. */
function joined(): { street: number; line: XY[] }[] {
  const chains: { street: number; line: XY[]; end: number }[] = [];
  for (const { street, a, b, line } of town.edges) {
    // Only the newest chain is tried, so edges join when they follow one another in `town.edges`
    // and the next begins at the node where the last ended. That shared node is left out of the
    // added points. A new chain copies its line, because the pushes would otherwise lengthen the
    // town's own edge.
    const last = chains[chains.length - 1];
    if (last?.street === street && last.end === a) {
      last.line.push(...line.slice(1));
      last.end = b;
    } else chains.push({ street, line: [...line], end: b });
  }
  return chains;
}

/**
 * Each point moves half the width sideways, at right angles to the line between its neighbours.
 * With neighbours 100 metres apart on a line going east and a width of 20, `out` is 0.1 and the
 * first side lies 10 metres to the north. Neighbours must lie apart, as `out` divides by their
 * distance.
 */
function banks(line: readonly XY[], width: number): XY[] {
  const side = (sign: number) =>
    line.map((p, i): XY => {
      const [a, b] = [line[Math.max(0, i - 1)], line[Math.min(line.length - 1, i + 1)]];
      const out = (sign * width) / 2 / distance(a, b);
      return [p[0] - (b[1] - a[1]) * out, p[1] + (b[0] - a[0]) * out];
    });
  // The second side is turned round, so that the ring goes down one bank and comes back up the
  // other.
  return [...side(1), ...side(-1).reverse()];
}

interface Layer {
  feature: Thing;
  box: BBox;
}

/** The details that are worth drawing at a zoom: for each the slack in metres and the least zoom. */
const DETAILS = [
  { upTo: 8, slack: 150 },
  { upTo: 10, slack: 50 },
  { upTo: 12, slack: 14 },
  { upTo: 14, slack: 4 },
  { upTo: Infinity, slack: 0.5 },
];
/**
 * Compared with the zoom itself, not with the detail: zooms 12.5 and 13 share one set of layers,
 * but local streets show only from 13.
 */
const FROM: Record<RoadClass, number> = {
  highway: 6,
  town: 6,
  arterial: 9,
  built: 9,
  industry: 9,
  campus: 11,
  park: 10,
  water: 8,
  rail: 10,
  quarter: 11,
  local: 13,
  place: 14,
};

/**
 * Keyed by the index in DETAILS and filled on first use. `roads` hands out these very features, so
 * whoever gets them must not alter them.
 */
const layers = new Map<number, Layer[]>();

function layersFor(detail: number): Layer[] {
  const known = layers.get(detail);
  if (known) return known;
  const { slack } = DETAILS[detail];
  const made: Layer[] = [];
  const add = (name: string, kind: RoadClass, geometry: Geometry, at: Position[]) => {
    const [x, y] = [at.map(([lng]) => lng), at.map(([, lat]) => lat)];
    made.push({
      feature: { type: 'Feature', properties: { name, class: kind }, geometry } as Thing,
      box: [Math.min(...x), Math.min(...y), Math.max(...x), Math.max(...y)],
    });
  };
  const area = (name: string, kind: RoadClass, ring: readonly XY[]) => {
    // A GeoJSON ring ends where it begins. With both ends in one place, `simple` measures from
    // that corner: in a block 100 metres square the farthest point is 141 away, under a slack of
    // 150, so two points stay and the area is left out.
    const outline = simple([...ring, ring[0]], slack).map(position);
    if (outline.length > 3) add(name, kind, { type: 'Polygon', coordinates: [outline] }, outline);
  };
  const line = (name: string, kind: RoadClass, points: readonly XY[]) => {
    const coordinates = simple(points, slack).map(position);
    add(name, kind, { type: 'LineString', coordinates }, coordinates);
  };
  const label = (name: string, kind: RoadClass, xy: XY) => {
    const coordinates = position(xy);
    add(name, kind, { type: 'Point', coordinates }, [coordinates]);
  };

  const grounds = { industry: 'industry', campus: 'campus' } as Record<string, RoadClass>;
  for (const { style, ring } of town.areas) area('', grounds[style] ?? 'built', ring);
  for (const { name, ring } of parks) area(name, 'park', ring);
  area(lake.name, 'water', lake.ring);
  // The banks go in without a name, since the middle line brings the river's name.
  area('', 'water', banks(river.line, RIVER_WIDTH));
  line(river.name, 'water', river.line);
  line(railway.name, 'rail', railway.line);
  for (const { street, line: points } of joined())
    line(town.streets[street].name, town.streets[street].class, points);
  label('Varelipur', 'town', [0, 0]);
  for (const { name, at } of [...quarters, ...villages]) label(name, 'quarter', at);
  // A park has its name on its green.
  for (const { name, latitude, longitude } of places.filter(({ kind }) => kind !== 'park'))
    add(name, 'place', { type: 'Point', coordinates: [longitude, latitude] }, [
      [longitude, latitude],
    ]);
  layers.set(detail, made);
  return made;
}

/** What lies in the box, and is worth drawing at the zoom. */
export function roads([west, south, east, north]: BBox, zoom: number): Roads {
  const detail = DETAILS.findIndex(({ upTo }) => zoom <= upTo);
  // Boxes are compared, not shapes, so a slanting line may be included when only its box touches
  // the view.
  const features = layersFor(detail)
    .filter(
      ({ feature, box: [x0, y0, x1, y1] }) =>
        zoom >= FROM[feature.properties.class] &&
        x0 <= east &&
        x1 >= west &&
        y0 <= north &&
        y1 >= south,
    )
    .map(({ feature }) => feature);
  return { type: 'FeatureCollection', features };
}

const LOOK_BACK = 25 * 60_000;

/** The roads on which the fleet drove of late, by how fast it got along. */
export function traffic([west, south, east, north]: BBox, time = Date.now()): Traffic {
  const speeds = new Map<number, { sum: number; count: number }>();
  for (const { id, kind, habit } of vehicles) {
    if (kind === 'raft' || habit !== 'drives') continue;
    for (const { run, start, end, pace, kind: doing } of piecesBetween(
      id,
      time - LOOK_BACK,
      time,
    )) {
      if (doing !== 'drive' || !run) continue;
      const until = Math.min(end, time);
      // One sample for every five seconds of driving, so the mean is weighted by time: 20 seconds
      // on an edge count four times, 5 seconds once. Samples keep to the part of the piece that
      // lies within the last 25 minutes.
      for (let at = Math.max(start, time - LOOK_BACK); at < until; at += 5000) {
        // `pace` stretches the run: at pace 2, ten seconds on the clock are second 5 of the run.
        const { edge, speed } = run.at((at - start) / 1000 / pace);
        if (edge < 0) continue;
        const seen = speeds.get(edge) ?? { sum: 0, count: 0 };
        // The share of the limit that was reached, with the limit turned from km/h into metres per
        // second. A speed of 10 at pace 2 under a limit of 36 km/h gives 10 / 2 / 10 = 0.5, which
        // is 'slow'.
        seen.sum += speed / pace / (LIMITS[streetOf(edge).class] / 3.6);
        seen.count++;
        speeds.set(edge, seen);
      }
    }
  }
  const level = (part: number): TrafficLevel =>
    part > 0.55 ? 'free' : part > 0.3 ? 'slow' : 'jam';
  const features = [...speeds].flatMap(([edge, { sum, count }]): Feature[] => {
    const coordinates = streets.edges[edge].line.map(position);
    const inView = coordinates.some(
      ([lng, lat]) => lng >= west && lng <= east && lat >= south && lat <= north,
    );
    if (!inView) return [];
    const properties = { name: streetOf(edge).name, level: level(sum / count) };
    return [{ type: 'Feature', properties, geometry: { type: 'LineString', coordinates } }];
  });
  return { type: 'FeatureCollection', features: features as Traffic['features'] };
}
