/*
 * Checks the outlines made from a real world file by asking whether known places fall on land,
 * through the same tile cuts that painting uses. The data is read once and shared, so cuts made by
 * one test are reused by the next.
 */
import world from 'world-atlas/countries-110m.json';
import { boxOf } from './box';
import { Outlines } from './outlines';
import { readOutlines } from './read-outlines';

const data = readOutlines(world as unknown as Parameters<typeof readOutlines>[0]);
const outlines = new Outlines(data);

/** Whether a place is on land, as the tile around it paints it. */
function isLand(lat: number, lng: number, z: number): boolean {
  const x = lng / 360 + 0.5;
  const y = 0.5 - Math.asinh(Math.tan((lat * Math.PI) / 180)) / (2 * Math.PI);
  let inside = false;
  for (const { xy } of outlines.landIn(z, Math.floor(x * 2 ** z), Math.floor(y * 2 ** z))) {
    // The edge from the last point to the first is tested too, so a cut ring need not repeat its
    // first point.
    for (let i = 0, j = xy.length - 2; i < xy.length; j = i, i += 2) {
      const [ax, ay, bx, by] = [xy[i], xy[i + 1], xy[j], xy[j + 1]];
      // Each edge crossed to the right of the point flips the answer, which matches the even-odd
      // fill of the painter.
      if (ay > y !== by > y && x < ax + ((y - ay) / (by - ay)) * (bx - ax)) inside = !inside;
    }
  }
  return inside;
}

it.each([
  { place: 'Delhi', lat: 28.6, lng: 77.2, land: true },
  { place: 'the Arabian Sea', lat: 15, lng: 65, land: false },
  { place: 'Siberia', lat: 65, lng: 100, land: true },
  { place: 'Chukotka, beyond the date line', lat: 66.5, lng: -175, land: true },
  { place: 'the Barents Sea, level with it', lat: 73, lng: 40, land: false },
  { place: 'the middle of Antarctica', lat: -84, lng: 10, land: true },
])('has $place on the right side of the coast at every zoom', ({ lat, lng, land }) => {
  // Zoom 16 lies beyond the deepest cut and so tests the way back to a wider tile.
  for (const z of [0, 2, 5, 9, 16]) expect(isLand(lat, lng, z)).toBe(land);
});

it('writes the name of a country inside it', () => {
  const { x, y } = data.countries.find(({ name }) => name === 'Norway')!;
  // Undoes the mercator projection, as isLand expects degrees.
  const lat = (Math.atan(Math.sinh(Math.PI * (1 - 2 * y))) * 180) / Math.PI;
  expect(isLand(lat, (x - 0.5) * 360, 6)).toBe(true);
});

it('draws borders between countries alone, not along coasts', () => {
  const { countries, borders } = data;
  expect(countries.length).toBeGreaterThan(150);
  const iceland = countries.find(({ name }) => name === 'Iceland')!;
  // Looks at border pieces starting within 0.02 of the world's width, about 7 degrees, of the
  // name; y below 0.3 keeps only the far north.
  const near = borders.map(boxOf).filter((box) => Math.abs(box.x0 - iceland.x) < 0.02);
  expect(near.filter((box) => box.y0 < 0.3)).toEqual([]);
});
