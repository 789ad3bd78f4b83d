/** The built town: its streets as a net to drive on, and the waterways of the boats. */
import { curve, type XY } from './geometry';
import { keptTown } from './kept-town';
import { Network } from './network';
import { lake, river } from './plan';
import type { Street } from './streets';
import { weave } from './weave';

export const town = keptTown();

/** km/h one may drive. */
export const LIMITS: Record<Street['class'], number> = { highway: 80, arterial: 50, local: 30 };

export const streetOf = (edge: number): Street => town.streets[town.edges[edge].street];

export const streets = new Network(
  town,
  ({ street }) => (LIMITS[town.streets[street].class] * 0.8) / 3.6,
);

const reach = ([, y]: XY) => y > -5400 && y < 5600;
const shore = lake.ring.map(([x, y]): XY => [-3560 + (x + 3560) * 0.7, 3050 + (y - 3050) * 0.7]);
export const waterways = new Network(
  weave([
    { street: 0, line: river.line.filter(reach) },
    { street: 1, line: shore },
    {
      street: 1,
      line: curve([
        [-4000, 2700],
        [-3600, 3050],
        [-3100, 3300],
      ]),
    },
  ]),
  () => 3,
);
