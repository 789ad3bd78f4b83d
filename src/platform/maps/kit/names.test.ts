/*
 * Runs `makeRoom` on one thing in a 400 by 300 view and checks the side its name ends on. At x 380
 * the name fits neither above, below nor right, as its box would pass x 400, so it goes left.
 */
import { Taken } from '../embedded/base-map/taken';
import type { Px } from '../types';
import { makeRoom } from './names';

const VIEW = { x0: 0, y0: 0, x1: 400, y1: 300 };

it.each([
  { where: 'with room above', at: { x: 200, y: 150 }, side: { x: 0, y: -1 } },
  { where: 'at the upper edge', at: { x: 200, y: 20 }, side: { x: 0, y: 1 } },
  { where: 'at the right edge', at: { x: 380, y: 150 }, side: { x: -1, y: 0 } },
  { where: 'out of view', at: { x: 420, y: 150 }, side: { x: 0, y: -1 } },
])('a thing $where has its name where it can be read', ({ at, side }) => {
  const moved: (Px | undefined)[] = [];
  const thing = {
    name: 'Bus',
    namePlace: () => ({ x: 0, y: -50, width: 100, height: 30 }),
    moveName: (to?: Px) => moved.push(to),
  };
  makeRoom([{ thing, at }], new Taken(), VIEW);
  // Only the direction counts: `Math.sign` turns an offset of -75 into -1.
  expect(moved.map((to) => to && { x: Math.sign(to.x), y: Math.sign(to.y) })).toEqual([side]);
});
