/*
 * Tests the joining of road pieces, once through the reading of road features and once directly on
 * a ring.
 */
import { joinPieces } from './join';
import { readRoads } from './read-roads';

const road = (name: string, coordinates: number[][]) => ({
  type: 'Feature' as const,
  properties: { name, class: 'local' },
  geometry: { type: 'LineString' as const, coordinates },
});

it('joins the pieces of a road where it goes straight on, whichever way each was drawn', () => {
  const { things } = readRoads({
    type: 'FeatureCollection',
    features: [
      road('Bel Road', [[0.2, 0], [0.1, 0]]), // prettier-ignore
      road('Tar Gali', [[0.1, 0], [0.1, 0.1]]), // prettier-ignore
      road('Bel Road', [[0.2, 0], [0.3, 0]]), // prettier-ignore
      road('Bel Road', [[0, 0], [0.1, 0]]), // prettier-ignore
      // A side arm of the same name.
      road('Bel Road', [[0.2, 0], [0.2, 0.1]]), // prettier-ignore
      road('', [[0, 0], [0.1, 0.1]]), // prettier-ignore
    ],
  });
  // `from` and `to` count single numbers, two to a point. Three pieces have six points; the two
  // shared ones are kept once, which leaves four.
  const roads = things.map(({ name, from, to, box }) => {
    const straight = box.y0 === box.y1 ? 'due east' : 'north';
    return `${name || 'Unnamed'}, ${(to - from) / 2} points, ${straight}`;
  });
  // Sorted, so that the order of the joined roads does not matter.
  expect(roads.sort()).toEqual([
    'Bel Road, 2 points, north',
    'Bel Road, 4 points, due east',
    'Tar Gali, 2 points, north',
    'Unnamed, 2 points, north',
  ]);
});

it('keeps a ring road whole', () => {
  const box = { x0: 0, y0: 0, x1: 1, y1: 1 };
  // The last corner is index 0 again, not 8: ends are matched by exact numbers, and the sine of a
  // full turn is not exactly 0.
  const corners = [0, 1, 2, 3, 4, 5, 6, 7, 0].map((i) => [
    Math.cos((i * Math.PI) / 4),
    Math.sin((i * Math.PI) / 4),
  ]);
  const pieces = corners.slice(1).map((to, i) => ({
    shape: 'line' as const,
    kind: 'arterial',
    name: 'Ring Road',
    xy: [...corners[i], ...to],
    box,
  }));
  const joined = joinPieces(pieces);
  expect(joined).toHaveLength(1);
  // Eight pieces give nine points, as the first one is repeated to close the ring; each corner
  // turns by 45 degrees, below the limit of 60.
  expect(joined[0].xy).toHaveLength(18);
});
