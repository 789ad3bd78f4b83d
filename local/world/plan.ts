/** The hand-drawn part of the town: metres east and north of its centre. */
import { curve, distance, mix, type XY } from './geometry';

/**
 * Holds the finished line: road() has already curved the drawn points and lengthened the open
 * ends, so the points differ from those typed in below.
 */
export interface Road {
  name: string;
  /**
   * The same names key LIMITS in roads.ts, where an arterial allows 50 km/h and a highway 80. The
   * third class there, 'local', is not available to hand-drawn roads.
   */
  class: 'highway' | 'arterial';
  line: XY[];
}

/**
 * Without further arguments a road is open and arterial. A highway therefore has to spell out
 * closed as false to reach the last parameter.
 */
const road = (
  name: string,
  points: XY[],
  closed = false,
  kind: Road['class'] = 'arterial',
): Road => {
  // The steps below need at least two points from this for an open road, and the two at either end
  // must not coincide, because their distance is a divisor.
  const line = curve(points, closed);
  // A ring has no ends to lengthen; the extra points would stick out of it as spurs.
  if (closed) return { name, class: kind, line };
  // A little too long at both ends, so that it surely meets the road it leads to.
  const on = (end: XY, before: XY) => mix(before, end, 1 + 60 / distance(before, end));
  // The end comes first and its inner neighbour second. Swapped, the new point would fall back
  // along the road instead of beyond it.
  const [first, last] = [on(line[0], line[1]), on(line[line.length - 1], line[line.length - 2])];
  return { name, class: kind, line: [first, ...line, last] };
};

/**
 * In metres, like the coordinates. The river's line carries no width of its own.
 */
export const RIVER_WIDTH = 130;
/**
 * Runs from north to south, far beyond the town at both ends. For the boats roads.ts keeps only
 * the points with y between -5400 and 5600, so y should go on falling from point to point: a bend
 * back across either limit would leave separate stretches that the filter joins into one line. The
 * ghats in places.ts are matched to this line too, so moving the river moves their doors, and
 * moving it too far from one makes loading fail.
 */
export const river = {
  name: 'Saranya River',
  line: curve(
    [
      [2000, 32000],
      [4400, 20000],
      [3000, 12500],
      [4100, 8000],
      [3500, 5700],
      [3950, 3900],
      [3500, 2200],
      [2750, 700],
      [2900, -1100],
      [3800, -3000],
      [4100, -5200],
      [3500, -8000],
      [4900, -13000],
      [3300, -21000],
      [5200, -32000],
    ],
    false,
    120,
  ),
};

export const RAIL_GAP = 35;
/**
 * Runs from west to east. Varelipur Junction in places.ts, at [150, -1560], lies a little over 100
 * metres north of the stretch between [-700, -1700] and [1500, -1640], but it is matched to a
 * street and does not follow when this line moves.
 */
export const railway = {
  name: 'Railway',
  line: curve(
    [
      [-30000, -4200],
      [-15000, -3900],
      [-7000, -1650],
      [-3800, -1750],
      [-700, -1700],
      [1500, -1640],
      [4200, -2000],
      [8000, -3800],
      [17000, -6200],
      [30000, -5200],
    ],
    false,
    120,
  ),
};

/**
 * The boats' shore route in roads.ts is this ring shrunk to 0.7 around a centre written there as
 * [-3560, 3050]. The drawn point [-4200, 2600], for example, would come to [-4008, 2735]. If the
 * lake is moved, that centre and the crossing line beside it must move as well, or the route no
 * longer fits the water.
 */
export const lake = {
  name: 'Moti Sagar',
  ring: curve(
    [
      [-3950, 3600],
      [-3350, 3750],
      [-2900, 3350],
      [-3000, 2850],
      [-3300, 2500],
      [-3750, 2350],
      [-4200, 2600],
      [-4050, 3050],
    ],
    true,
  ),
};

/**
 * The ring is closed by curve, so the first point is not repeated at the end of a list. The result
 * has the same shape as lake.
 */
const park = (name: string, ring: XY[]) => ({ name, ring: curve(ring, true, 40) });
/**
 * Moti Sagar Gardens surrounds the whole lake, so whatever paints these areas has to put the water
 * on top. Tara Bagh, Naya Maidan, Shanti Upvan and Sector Park also stand in places.ts with
 * coordinates of their own; nothing ties the two together, so change both.
 */
export const parks = [
  park('Moti Sagar Gardens', [
    [-4000, 3950],
    [-3200, 3980],
    [-2640, 3500],
    [-2700, 2750],
    [-3150, 2250],
    [-3800, 2080],
    [-4420, 2450],
    [-4330, 3150],
  ]),
  park('Tara Bagh', [
    [560, 1650],
    [1050, 1750],
    [1150, 1350],
    [700, 1220],
  ]),
  park('Naya Maidan', [
    [-1900, -420],
    [-1450, -380],
    [-1420, -900],
    [-1800, -980],
  ]),
  park('Riverside Green', [
    [2330, 420],
    [2560, 500],
    [2640, -300],
    [2700, -950],
    [2450, -980],
    [2380, -300],
  ]),
  park('Shanti Upvan', [
    [4250, -700],
    [4700, -650],
    [4780, -1150],
    [4300, -1250],
  ]),
  park('Sector Park', [
    [-6150, 640],
    [-5600, 760],
    [-5500, 380],
    [-6050, 270],
  ]),
];

/**
 * Roads that meet mostly repeat the same point: [-3730, -3520] ends Rampura Road and begins
 * Rampura Highway, and [100, 2750] lies on both Civil Lines Road and Baghwali Road. Moving such a
 * junction means changing it in each road that lists it. Others merely end close to the road they
 * join, as Bada Bazaar does at Gol Marg, and count on the 60 metres that road() adds.
 */
export const roads: Road[] = [
  road(
    'Ring Road',
    [
      [0, 4650],
      [1900, 4500],
      [3700, 4050],
      [4900, 2800],
      [5300, 800],
      [5100, -1300],
      [4500, -3000],
      [2900, -4200],
      [1000, -4700],
      [-1300, -4600],
      [-3200, -3900],
      [-4500, -2500],
      [-4900, -600],
      [-4750, 1200],
      [-5000, 2900],
      [-4300, 4350],
      [-2300, 4850],
    ],
    true,
  ),
  road(
    'Gol Marg',
    [
      [-150, 1000],
      [700, 780],
      [1020, 20],
      [750, -800],
      [-100, -1030],
      [-950, -720],
      [-1150, 100],
      [-800, 800],
    ],
    true,
  ),
  road(
    'Baghwali Road',
    [
      [100, 2750],
      [1300, 2600],
      [2150, 2050],
      [2150, 900],
      [2130, -100],
      [2100, -1100],
      [1850, -2250],
      [900, -2750],
      [-200, -2900],
      [-1400, -2700],
      [-2250, -2100],
      [-2750, -1000],
      [-2850, 100],
      [-2600, 1300],
      [-2000, 2050],
      [-1000, 2600],
    ],
    true,
  ),
  road('Civil Lines Road', [
    [-150, 1000],
    [120, 1900],
    [100, 2750],
    [-60, 3700],
    [0, 4650],
    [-250, 6500],
  ]),
  road('Devgarh Road', [
    [700, 780],
    [1400, 1500],
    [2150, 2050],
    [3600, 2650],
    [4600, 3250],
  ]),
  road('Pul Road', [
    [1020, 20],
    [2140, 200],
    [2800, 260],
    [4000, 520],
    [5290, 700],
    [6900, 900],
  ]),
  road('Mandi Road', [
    [750, -800],
    [1250, -1500],
    [1850, -2250],
    [2250, -3200],
    [2900, -4200],
  ]),
  road('Station Road', [
    [-100, -1030],
    [60, -1700],
    [-200, -2900],
    [-180, -3800],
    [-60, -4680],
    [-350, -6700],
  ]),
  road('Rampura Road', [
    [-950, -720],
    [-1500, -1450],
    [-2250, -2100],
    [-3000, -2900],
    [-3730, -3520],
  ]),
  road('Vidya Marg', [
    [-1150, 100],
    [-2000, -60],
    [-2850, 100],
    [-3900, 60],
    [-4880, -160],
    [-7100, -560],
  ]),
  road('Sagar Road', [
    [-800, 800],
    [-1450, 1500],
    [-2000, 2050],
    [-2450, 2900],
    [-2500, 3900],
    [-2300, 4850],
  ]),
  road('Bada Bazaar', [
    [-520, 920],
    [-260, 420],
    [-300, -80],
    [60, -420],
    [180, -980],
  ]),
  road('Sarafa Bazaar', [
    [-1130, -60],
    [-600, 60],
    [-300, -80],
    [380, 130],
    [1000, 260],
  ]),
  // The sector quarter in the west
  road('Sector Avenue', [
    [-6750, 2700],
    [-7100, -560],
    [-6950, -2350],
    [-6300, -3800],
  ]),
  road('Kachnar Avenue', [
    [-5780, 2820],
    [-6000, -340],
    [-5750, -2430],
  ]),
  road('Uttar Path', [
    [-4990, 2950],
    [-5780, 2820],
    [-6750, 2700],
  ]),
  road('Madhya Path', [
    [-4770, 1060],
    [-5880, 1050],
    [-6960, 1000],
  ]),
  road('Dakshin Path', [
    [-4500, -2500],
    [-5750, -2430],
    [-6950, -2350],
  ]),
  // The industrial estate in the south
  road('Udyog Marg', [
    [-6300, -3800],
    [-5500, -5000],
    [-4500, -5450],
    [-3600, -5850],
    [-2200, -6650],
    [-350, -6700],
    [1400, -6750],
    [2450, -6400],
    [2600, -5300],
    [2900, -4200],
  ]),
  road('Bhatti Road', [
    [-3200, -3900],
    [-2700, -5200],
    [-2200, -6650],
  ]),
  // Vihar in the north, the east bank
  road('Vihar Marg', [
    [-4300, 4350],
    [-4350, 5150],
    [-3450, 5750],
    [-2300, 5850],
    [-250, 6500],
    [1450, 6600],
    [2250, 6150],
    [2250, 5100],
    [2500, 4370],
  ]),
  road('Purvi Marg', [
    [4600, 3250],
    [5900, 3000],
    [6800, 2200],
    [6900, 900],
    [6700, -700],
    [6000, -2200],
    [4880, -2150],
  ]),
  road('Naya Marg', [
    [5900, 3000],
    [7000, 3450],
    [7350, 4600],
    [6600, 5200],
  ]),
  road('Pashchim Path', [
    [-7100, -560],
    [-8250, -650],
    [-8350, 400],
    [-8050, 1250],
    [-6960, 1000],
  ]),
  road(
    'Devgarh Highway',
    [
      [4600, 3250],
      [6600, 5200],
      [9800, 7600],
      [13500, 11200],
      [17000, 13300],
      [21500, 17200],
    ],
    false,
    'highway',
  ),
  road(
    'Rampura Highway',
    [
      [-3730, -3520],
      [-5500, -5000],
      [-8300, -6700],
      [-12000, -10300],
      [-16200, -12500],
      [-20800, -16800],
    ],
    false,
    'highway',
  ),
  // Country roads between the villages
  road('Kheri Road', [
    [-250, 6500],
    [-700, 8300],
    [900, 10200],
    [5200, 11300],
    [9600, 10500],
    [11700, 9400],
  ]),
  road('Jhilmil Road', [
    [-6750, 2700],
    [-8600, 3300],
    [-10900, 1900],
    [-11600, -2600],
    [-11100, -6400],
    [-10400, -8750],
  ]),
  road('Banjar Road', [
    [-350, -6700],
    [-900, -8500],
    [-4200, -10700],
    [-8600, -11400],
    [-12000, -10300],
  ]),
  road('Amrai Road', [
    [6900, 900],
    [9300, 1200],
    [11200, 3700],
    [10700, 6200],
    [9800, 7600],
  ]),
];

/** How the streets of a quarter run. */
export interface Quarter {
  name: string;
  /** A point in it. */
  at: XY;
  /**
   * The list below does not use 'village'; the country villages have a list of their own, with a
   * radius in place of a style.
   */
  style: 'bazaar' | 'colony' | 'sector' | 'industry' | 'campus' | 'village';
}

/**
 * Each quarter is given by a point alone, without an outline, so the side of a road on which the
 * point lies matters. Kachnar Avenue passes near x = -5840 at y = 2000, between Sector 1 at -5300
 * and Sector 2 at -6300; Madhya Path, near y = 1050, parts Sector 1 from Sector 3 in the same way.
 * After moving a road, check that the points beside it are still on their own side.
 */
export const quarters: Quarter[] = [
  { name: 'Chowk Bazaar', at: [-650, 450], style: 'bazaar' },
  { name: 'Purani Haveli', at: [300, 550], style: 'bazaar' },
  { name: 'Neela Darwaza', at: [-500, -500], style: 'bazaar' },
  { name: 'Kagazi Mohalla', at: [500, -350], style: 'bazaar' },
  { name: 'Civil Lines', at: [700, 2000], style: 'colony' },
  { name: 'Lekh Nagar', at: [-900, 1900], style: 'colony' },
  { name: 'Chandan Puri', at: [-1900, 900], style: 'colony' },
  { name: 'Maidan Gate', at: [-2100, -900], style: 'colony' },
  { name: 'Station Colony', at: [-900, -2100], style: 'colony' },
  { name: 'Anaj Mandi', at: [800, -2000], style: 'colony' },
  { name: 'Pulpar', at: [1600, -700], style: 'colony' },
  { name: 'Ghat Nagar', at: [1600, 900], style: 'colony' },
  { name: 'Uttam Vihar', at: [1300, 3600], style: 'colony' },
  { name: 'Sagar Vihar', at: [-1200, 3700], style: 'colony' },
  { name: 'Jheel Colony', at: [-4400, 1500], style: 'colony' },
  { name: 'Vidya Puram', at: [-3800, -1000], style: 'campus' },
  { name: 'Tulsi Wadi', at: [-2400, -3400], style: 'colony' },
  { name: 'Surya Nagar', at: [1000, -3700], style: 'colony' },
  { name: 'Nadi Paar', at: [4300, 1600], style: 'colony' },
  { name: 'Kinare', at: [4300, -300], style: 'colony' },
  { name: 'Kath Ghat', at: [2600, -2300], style: 'colony' },
  { name: 'Dhobi Ghat', at: [2500, 1300], style: 'colony' },
  { name: 'Setu Vihar', at: [4200, 3400], style: 'colony' },
  { name: 'Sector 1', at: [-5300, 2000], style: 'sector' },
  { name: 'Sector 2', at: [-6300, 2000], style: 'sector' },
  { name: 'Sector 3', at: [-5300, 400], style: 'sector' },
  { name: 'Sector 4', at: [-6400, 400], style: 'sector' },
  { name: 'Sector 5', at: [-5300, -1300], style: 'sector' },
  { name: 'Sector 6', at: [-6400, -1300], style: 'sector' },
  { name: 'Sector 7', at: [-5600, -3200], style: 'sector' },
  { name: 'Sector 8', at: [-7600, 300], style: 'sector' },
  { name: 'Naya Devgarh', at: [6400, 4000], style: 'colony' },
  { name: 'Udyog Nagar', at: [-4000, -5000], style: 'industry' },
  { name: 'Bhatti Estate', at: [-1500, -5600], style: 'industry' },
  { name: 'Transport Nagar', at: [1200, -5500], style: 'industry' },
  { name: 'Amrit Vihar', at: [-2200, 5600], style: 'colony' },
  { name: 'Neel Vihar', at: [900, 5400], style: 'colony' },
  { name: 'Purvi Nagar', at: [5900, 1800], style: 'colony' },
  { name: 'Tota Maina', at: [5900, -800], style: 'colony' },
];

/** Villages out in the country, each on a road. */
export const villages: { name: string; at: XY; radius: number }[] = [
  { name: 'Kheri Khurd', at: [-600, 8500], radius: 420 },
  { name: 'Somgarh', at: [9800, 7600], radius: 520 },
  { name: 'Nandpur', at: [13500, 11200], radius: 430 },
  { name: 'Devgarh', at: [21200, 16900], radius: 800 },
  { name: 'Jhilmil', at: [-10900, 1900], radius: 450 },
  { name: 'Banjar Kalan', at: [-4200, -10700], radius: 480 },
  { name: 'Tejpura', at: [-12000, -10300], radius: 520 },
  { name: 'Rampura', at: [-20500, -16500], radius: 800 },
  { name: 'Amrai', at: [9300, 1200], radius: 430 },
];
