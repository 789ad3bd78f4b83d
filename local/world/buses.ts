/*
 * Turns hand-placed coordinates into the school bus routes and describes their stops for others.
 * Lines are built once when the module loads, each stop being set on the street network and named
 * after its street and quarter. A stop is addressed by its index on the line, where the index just
 * past the last stop means the school; stopId and describe both keep to that.
 */
import { addressOf } from './address';
import { toPoint, type XY } from './geometry';
import { site, siteAt, streetAt, type Site } from './places';
import { quarterAt } from './address';
import { streets } from './roads';

/** A bus route as it is driven: its stops in the order of the morning round, then the school. */
export interface Line {
  id: number;
  name: string;
  stops: Site[];
  school: Site;
}

/**
 * The position in this list gives the route id, starting at 1. The fleet gives its first seven
 * rows, the school buses, the routes 1 to 7, so both lists must stay in step: a line without a bus
 * has no vehicle to build its timetable from.
 */
const LINES: [name: string, school: string, stops: XY[]][] = [
  [
    'Sectors',
    'Saranya Public School',
    [
      [-5600, -3500],
      [-6350, -1900],
      [-6950, -700],
      [-6900, 400],
      [-6300, 1700],
      [-5700, 2300],
      [-5250, 900],
      [-4850, 200],
    ],
  ],
  [
    'Vihar and Lake',
    'Saranya Public School',
    [
      [900, 5600],
      [-300, 5600],
      [-1500, 5900],
      [-3000, 5600],
      [-3900, 5000],
      [-4700, 3700],
      [-4850, 2100],
      [-4300, 900],
    ],
  ],
  [
    'Old Town',
    'Saranya Public School',
    [
      [950, 300],
      [300, 950],
      [-500, 950],
      [-1150, 250],
      [-1700, 900],
      [-2600, 1250],
      [-2800, 0],
    ],
  ],
  [
    'Civil Lines',
    'Saranya Public School',
    [
      [2300, 4000],
      [1200, 4000],
      [60, 3900],
      [1300, 2600],
      [120, 2200],
      [-900, 2600],
      [-2100, 2050],
      [-2750, 700],
    ],
  ],
  [
    'East Bank',
    'Saranya Public School',
    [
      [6600, -700],
      [6350, 1800],
      [5250, 1500],
      [4300, 2600],
      [4100, 550],
      [2150, 900],
      [1500, 100],
    ],
  ],
  [
    'South',
    'Saranya Public School',
    [
      [2700, -3700],
      [1500, -4500],
      [700, -3300],
      [-180, -3500],
      [-1300, -3600],
      [-2300, -3700],
      [-2700, -2600],
    ],
  ],
  [
    'Station and Mandi',
    'Bal Niketan School',
    [
      [-1000, -1500],
      [0, -2100],
      [1100, -1900],
      [2000, -1600],
      [2130, -400],
      [2150, 1300],
      [1900, 2100],
    ],
  ],
];

export const lines: readonly Line[] = LINES.map(([name, school, stops], i) => ({
  id: i + 1,
  name: `Route ${i + 1} ${name}`,
  school: site(school),
  stops: stops.map((at, k) => {
    const stop = siteAt(streets, `stop-${i + 1}-${k + 1}`, '', 'stop', at, 0);
    const [quarter] = quarterAt(stop.yard).split(',');
    const street = streetAt(stop.door);
    // A street already named after its quarter does not repeat it: "Old Town Road" in Old Town
    // stays as it is, while "Mill Road" becomes "Mill Road, Old Town".
    return { ...stop, name: street.startsWith(quarter) ? street : `${street}, ${quarter}` };
  }),
}));

/**
 * Index 0 on route 3 gives 301, and the school after its seven stops 308. Ids stay unique while a
 * route has fewer than 100 of them, and a school shared by several routes has a different id on
 * each.
 */
export const stopId = (line: Line, index: number) => line.id * 100 + index + 1;

/** The stop as others see it; the school is the last stop. */
export function describe(line: Line, index: number) {
  const stop = index < line.stops.length ? line.stops[index] : line.school;
  return {
    id: stopId(line, index),
    name: stop.name,
    address: addressOf(stop.yard),
    ...toPoint(stop.yard),
  };
}
