/*
 * Turns tables of names and rough coordinates into sites that vehicles and boats can reach, once,
 * while the module loads. Each entry goes through siteAt, which takes the nearest point of the
 * street or waterway network as the door and sets the yard from it. The finished list is indexed
 * by id for lookup by name and can be filtered by kind. Both networks must exist before this runs,
 * and an entry with no road in reach makes the import itself fail.
 */
import { distance, mix, type XY } from './geometry';
import type { Network, Spot } from './network';
import { streets, streetOf, waterways } from './roads';

export type PlaceKind =
  | 'depot'
  | 'school'
  | 'hospital'
  | 'station'
  | 'market'
  | 'hotel'
  | 'factory'
  | 'warehouse'
  | 'fuel'
  | 'office'
  | 'shop'
  | 'home'
  | 'park'
  | 'ghat'
  | 'village'
  | 'stop';

/** A place that vehicles drive to. */
export interface Site {
  id: string;
  name: string;
  /**
   * Also sets spacing: a depot gets a deeper yard below and wider parking bays in reports.ts.
   */
  kind: PlaceKind;
  /** Where its drive meets the road. */
  door: Spot;
  /** Where one parks. */
  yard: XY;
}

/** Name, kind, and where it is, roughly: the place moves to the nearest road. */
const PLACES: [string, PlaceKind, number, number][] = [
  ['Varelipur Fleet Depot', 'depot', 900, -5450],
  ['Saranya Public School', 'school', -3600, -850],
  ['Bal Niketan School', 'school', 1250, 3350],
  ['District Hospital', 'hospital', 180, 2350],
  ['Jeevan Jyoti Hospital', 'hospital', -5500, 1350],
  ['Varelipur Junction', 'station', 150, -1560],
  ['Inter-State Bus Stand', 'station', -2350, -2350],
  ['Chowk Market', 'market', -380, 150],
  ['Sarafa Market', 'market', 420, 60],
  ['Anaj Mandi Yard', 'market', 900, -2250],
  ['Sabzi Mandi', 'market', 2250, -2650],
  ['Fish Market', 'market', 2400, 1500],
  ['Hotel Saranya View', 'hotel', 2300, -500],
  ['Hotel Jheel Mahal', 'hotel', -2600, 3050],
  ['Hotel Neem Court', 'hotel', 900, 1050],
  ['Shergarh Steel Works', 'factory', -4350, -5250],
  ['Utkal Ceramics', 'factory', -3300, -5700],
  ['Bhatti Brick Works', 'factory', -1700, -6050],
  ['Saranya Textiles', 'factory', -1100, -5300],
  ['Amla Foods', 'factory', -700, -6250],
  ['North Star Batteries', 'factory', -3650, -4750],
  ['Transport Nagar Warehouse 4', 'warehouse', 1700, -5250],
  ['Cold Store Varelipur', 'warehouse', 2400, -5450],
  ['Parcel Hub', 'warehouse', 300, -6100],
  ['Ring Road Fuel Station', 'fuel', -1500, -4580],
  ['Devgarh Road Fuel Station', 'fuel', 1750, 1750],
  ['Vidya Marg Fuel Station', 'fuel', -3300, 80],
  ['Collectorate', 'office', 350, 2050],
  ['Town Hall', 'office', -250, 1250],
  ['Water Works', 'office', 3050, 2250],
  ['Power House', 'office', -6250, -3050],
  ['Telephone Exchange', 'office', 1500, -250],
  ['Saranya University', 'school', -3750, -1900],
  ['City Mall', 'shop', -4800, 550],
  ['Sector 3 Market', 'shop', -5450, 150],
  ['Sector 6 Market', 'shop', -6300, -1250],
  ['Amrit Vihar Market', 'shop', -2100, 5550],
  ['Neel Vihar Market', 'shop', 1050, 5350],
  ['Purvi Nagar Market', 'shop', 5850, 1750],
  ['Tota Maina Market', 'shop', 5900, -750],
  ['Kinare Market', 'shop', 3900, -650],
  ['Lekh Nagar Market', 'shop', -950, 1850],
  ['Surya Nagar Market', 'shop', 900, -3600],
  ['Tulsi Wadi Market', 'shop', -2250, -3300],
  ['Gol Marg Sweets', 'shop', 960, -350],
  ['Chandan Furniture', 'shop', -1900, 950],
  ['Uttam Hardware', 'shop', 2200, 3500],
  ['Moti Sagar Boat House', 'park', -2750, 2300],
  ['Tara Bagh', 'park', 1150, 1550],
  ['Naya Maidan', 'park', -1400, -650],
  ['Shanti Upvan', 'park', 4300, -1350],
  ['Sector Park', 'park', -5800, 250],
  ['Rose Apartments', 'home', -5350, 2250],
  ['Lake View Apartments', 'home', -4450, 1250],
  ['Station Colony Quarters', 'home', -950, -2350],
  ['Civil Lines Bungalows', 'home', 1250, 2250],
  ['Setu Vihar Towers', 'home', 4250, 3350],
  ['Nadi Paar Homes', 'home', 4350, 1700],
  ['Vihar Heights', 'home', -3300, 5250],
  ['Somgarh Crossing', 'village', 9800, 7650],
  ['Nandpur Dhaba', 'village', 13500, 11250],
  ['Devgarh Truck Terminal', 'village', 21100, 16850],
  ['Kheri Khurd Dairy', 'village', -550, 8500],
  ['Amrai Orchards', 'village', 9350, 1250],
  ['Jhilmil Stone Quarry', 'village', -10900, 1850],
  ['Banjar Kalan Cooperative', 'village', -4250, -10700],
  ['Tejpura Toll Plaza', 'village', -12050, -10350],
  ['Rampura Truck Terminal', 'village', -20400, -16450],
];

/**
 * These are matched to the waterways, so a point must lie near the river or the lake route, not
 * near a street.
 */
const GHATS: [string, number, number][] = [
  ['Setu Ghat', 3950, 3900],
  ['Water Works Ghat', 3500, 2200],
  ['Pul Ghat', 2780, 300],
  ['Kath Ghat', 3400, -2300],
  ['Ring Road Ghat', 3950, -4400],
  ['Boat House Jetty', -3050, 2900],
  ['Gardens Jetty', -4000, 2750],
  ['Island Jetty', -3650, 3500],
];

/** Puts a place beside a road, its yard a little way off on the side where it lies. */
export function siteAt(
  network: Network,
  id: string,
  name: string,
  kind: PlaceKind,
  at: XY,
  yardDepth: number,
): Site {
  const door = network.nearest(at, 1500);
  if (!door) throw new Error(`No road near ${name}`);
  const gap = distance(door.xy, at);
  // The share yardDepth / gap lands yardDepth metres off the road, towards the drawn place. With a
  // gap of 140 and a depth of 28 the share is 0.2; with a gap of 14 it is 2, which passes the
  // drawn point but still ends 28 metres out. A gap of 1 or less gives no usable direction, so the
  // yard is then door.xy itself. Keep it that same array: bay in reports.ts compares the two by
  // identity to leave out the parking offset.
  const yard = yardDepth && gap > 1 ? mix(door.xy, at, yardDepth / gap) : door.xy;
  return { id, name, kind, door, yard };
}

/**
 * 'Inter-State Bus Stand' becomes 'inter-state-bus-stand'. Names that differ only in case or
 * punctuation share an id.
 */
const idOf = (name: string) => name.toLowerCase().replace(/[^a-z0-9]+/g, '-');

export const sites: readonly Site[] = [
  ...PLACES.map(([name, kind, x, y]) =>
    siteAt(streets, idOf(name), name, kind, [x, y], kind === 'depot' ? 45 : 28),
  ),
  ...GHATS.map(([name, x, y]) => siteAt(waterways, idOf(name), name, 'ghat', [x, y], 0)),
];

/**
 * Of two sites with one id the later would win here, while sites would still list both.
 */
const byId = new Map(sites.map((site) => [site.id, site]));

/**
 * An id works as well as a name, since idOf leaves a finished id unchanged.
 */
export function site(name: string): Site {
  const found = byId.get(idOf(name));
  if (!found) throw new Error(`No place called ${name}`);
  return found;
}

export const sitesOf = (...kinds: PlaceKind[]) => sites.filter(({ kind }) => kinds.includes(kind));

/**
 * Needs a spot on the streets: a ghat's door numbers its edge in the waterways network, and here
 * that number would point at an unrelated street.
 */
export const streetAt = (spot: Spot) => streetOf(spot.edge).name;
