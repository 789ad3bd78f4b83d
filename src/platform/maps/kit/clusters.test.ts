/*
 * Runs `gather` over 500 pseudo-random points and checks that none is lost, that a group stays
 * within the reach of 60 around its first point, and that first points keep at least that
 * distance.
 */
import type { Px } from '../types';
import { gather } from './clusters';

const away = (a: Px, b: Px) => Math.max(Math.abs(a.x - b.x), Math.abs(a.y - b.y));

it('gathers near points, also across the squares it looks them up by', () => {
  // A fixed seed gives the same points on every run.
  let seed = 7;
  const random = () => (seed = (seed * 16807) % 2147483647) / 2147483647;
  const points = Array.from({ length: 500 }, () => ({ x: random() * 1400, y: random() * 800 }));
  const groups = gather(points, (point) => point, 60);

  expect(new Set(groups.flat()).size).toBe(500);
  for (const [first, ...others] of groups) {
    for (const other of others) expect(away(first, other)).toBeLessThan(60);
  }
  const firsts = groups.map(([first]) => first);
  for (const a of firsts) {
    for (const b of firsts) if (a !== b) expect(away(a, b)).toBeGreaterThanOrEqual(60);
  }
});
