/*
 * Checks the bearing between two points, then the corridor built on it. Each expected corner is
 * stated as a road point and a bearing, so distance and direction are verified separately.
 */
import { distanceM } from '../../../platform/maps/embedded/geo';
import { angleFromCoordinate } from '../tracker/bearing';
import { corridorAround } from './corridor';

type Leg = Parameters<typeof angleFromCoordinate>;

// Along the 60th parallel the shortest way east starts well north of east, hence 49.1066 and not
// 90. A leg without length yields 0.
it.each<[Leg, number]>([
  [[0, 0, 0, 1], 90],
  [[0, 0, 1, 0], 0],
  [[0, 0, -1, 0], 180],
  [[0, 0, 0, -1], 270],
  [[60, 0, 60, 90], 49.1066],
  [[28, 77, 28, 77], 0],
])('heads from and to %s at %s degrees', (points, bearing) => {
  expect(angleFromCoordinate(...points)).toBeCloseTo(bearing, 4);
});

// Each corner as its road point and the bearing from there. A road due east, then due north.
it.each([
  { road: [], corners: [] },
  { road: [[0, 0]], corners: [[0, 290]] },
  { road: [[0, 0], [0, 0.01]], corners: [[1, 340], [1, 290], [0, 160]] }, // prettier-ignore
  {
    road: [[0, 0], [0, 0.01], [0.01, 0.01]], // prettier-ignore
    corners: [[1, 340], [2, 250], [2, 290], [1, 70], [0, 160]], // prettier-ignore
  },
])('lays a corridor 100 m around the road $road', ({ road, corners }) => {
  // A leg due east gives (90 + 250) % 360 = 340, and the same leg on the way back gives (270 +
  // 250) % 360 = 160.
  const points = road.map(([lat, lng]) => ({ lat, lng }));
  const corridor = corridorAround(points);
  expect(corridor).toHaveLength(corners.length);
  corners.forEach(([i, bearing], corner) => {
    const [from, to] = [points[i], corridor[corner]];
    expect(distanceM(from, to)).toBeCloseTo(100, 3);
    expect(angleFromCoordinate(from.lat, from.lng, to.lat, to.lng)).toBeCloseTo(bearing, 1);
  });
});
