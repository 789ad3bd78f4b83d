/** Who drives what, and what for. */
import { random } from './geometry';
import { sitesOf, type Site, site } from './places';
import type { Driver, Habit, VehicleKind, WorldVehicle } from './types';

/** A round trip through many places, from a base and back to it. */
export interface Duty {
  base: Site;
  to: readonly Site[];
  /** Clock hours; `until` is before `from` when the work goes past midnight. */
  from: number;
  /**
   * From 11.5 until 10.5 is a shift from 11:30 to 10:30 on the next day, 23 hours long.
   */
  until: number;
  /** Minutes at each place. */
  rest: [least: number, most: number];
  /** How often the engine keeps running at a place, 0 to 1. */
  running?: number;
  /** The engine runs at the base too. */
  neverOff?: boolean;
  /** 0 is Sunday. */
  dayOff?: number;
}

/**
 * A duty drives a round, 'school' follows the bus route of the row's number, and a base alone
 * means that the vehicle stays where it is. The presence of `to` is what tells a duty from a mere
 * base.
 */
export type Work = Duty | 'school' | { base: Site };

const town = sitesOf('market', 'hotel', 'shop', 'home', 'station', 'hospital', 'office', 'park');
const shops = sitesOf('market', 'shop', 'hotel');
const industry = sitesOf('factory', 'warehouse', 'market');
/**
 * The order counts here: the river patrol takes the first five by index and the lake boat the
 * rest, so a ghat inserted early would move places from one to the other.
 */
const ghats = sitesOf('ghat');
/**
 * Deals every place a number from the seed and its index, sorts by it and keeps the lowest. No
 * entry is taken twice, and a list shorter than count comes back whole but shuffled. Since the
 * index goes into the number, inserting a place in a list can change the picks of all who draw
 * from it.
 */
const some = (list: readonly Site[], count: number, seed: number) =>
  list
    .map((one, i) => [random(seed, i), one] as const)
    .sort(([a], [b]) => a - b)
    .slice(0, count)
    .map(([, one]) => one);

const depot = site('Varelipur Fleet Depot');
const junction = site('Varelipur Junction');
const south = ['Rampura Truck Terminal', 'Tejpura Toll Plaza'].map(site);
const north = ['Devgarh Truck Terminal', 'Nandpur Dhaba'].map(site);

/**
 * Also the pattern for patrols, couriers, the sweeper and the newcomers, which spread it and
 * override its rests, engine habit or places.
 */
const taxi = (seed: number, base: string, from: number, until: number): Duty => ({
  base: site(base),
  to: some(town, 12, seed),
  from,
  until,
  rest: [0.5, 2.5],
  running: 0.4,
});
/**
 * Every haul calls at the Parcel Hub after the places it is given, and then returns to the
 * warehouse.
 */
const haul = (to: Site[], from: number, until: number): Duty => ({
  base: site('Transport Nagar Warehouse 4'),
  to: [...to, site('Parcel Hub')],
  from,
  until,
  rest: [2, 7],
  running: 0.5,
});
/**
 * Starts at 7.8, which is 7:48, and stays away from work on one weekday, counted from Sunday as 0.
 */
const delivery = (seed: number, dayOff: number): Duty => ({
  base: site('Parcel Hub'),
  to: some([...shops, ...industry], 11, seed),
  from: 7.8,
  until: 19,
  rest: [6, 22],
  running: 0.25,
  dayOff,
});

/**
 * A row without a habit gets 'drives' when the vehicles are built.
 */
type Row = [
  name: string,
  kind: VehicleKind,
  make: string,
  model: string,
  work: Work,
  habit?: Habit,
];

/**
 * A row's position is its identity: vehicle, device and driver ids, plates and names are all
 * derived from it. Inserting, removing or moving a row renumbers what follows, and even one added
 * at the end shifts the newcomers. The seven school buses must stay first, because their route ids
 * are their positions plus one.
 */
const ROWS: Row[] = [
  ...Array.from({ length: 7 }, (_, i): Row => [
    `School Bus ${i + 1}`,
    'bus',
    'Bus',
    'SchoolBus',
    'school',
  ]),
  [
    'Staff Bus Udyog',
    'bus',
    'Bus',
    'EmployeeBus',
    {
      base: depot,
      to: [junction, ...sitesOf('factory').slice(0, 3), site('Station Colony Quarters')],
      from: 11.5,
      until: 10.5,
      rest: [0.5, 1.5],
      running: 0.9,
    },
  ],
  [
    'Staff Bus Ring Road',
    'bus',
    'Bus',
    'EmployeeBus',
    {
      base: depot,
      to: ['City Mall', 'Amrit Vihar Market', 'Setu Vihar Towers', 'Tota Maina Market'].map(site),
      from: 15.5,
      until: 14.5,
      rest: [0.5, 1.5],
      running: 0.9,
    },
  ],
  [
    'City Bus 1',
    'bus',
    'Bus',
    'EmployeeBus',
    {
      base: site('Inter-State Bus Stand'),
      to: ['Sector 3 Market', 'Vihar Heights', 'Kinare Market', 'Surya Nagar Market'].map(site),
      from: 2.5,
      until: 1.5,
      rest: [0.3, 1],
      running: 0.95,
    },
  ],
  [
    'City Bus 2',
    'bus',
    'Bus',
    'EmployeeBus',
    {
      base: site('Inter-State Bus Stand'),
      to: ['Power House', 'Neel Vihar Market', 'Purvi Nagar Market', 'Sabzi Mandi'].map(site),
      from: 5,
      until: 4,
      rest: [0.3, 1],
      running: 0.95,
    },
  ],
  ['Night Haul 1', 'truck', 'Tata', 'Prima Series', haul(south, 17.5, 9)],
  ['Night Haul 2', 'truck', 'Tata', 'Prima Series', haul(north, 18.5, 10)],
  ['Night Haul 3', 'truck', 'Tata', 'Novus Series', haul([south[0], north[0]], 16.5, 8)],
  ['Highway Milk Tanker', 'truck', 'Tata', 'Novus Series', haul([north[1], south[1]], 20, 13)],
  ['Day Haul 1', 'truck', 'Tata', 'Prima Series', haul([north[0], south[1]], 5, 20)],
  ['Day Haul 2', 'truck', 'Tata', 'Novus Series', haul([south[0], north[1]], 7, 22)],
  ['Parcel Van 1', 'truck', 'Tata', 'Tata Ace', delivery(21, 0)],
  ['Parcel Van 2', 'truck', 'Mahindra', 'Supro', delivery(22, 1)],
  ['Parcel Van 3', 'truck', 'Mahindra', 'Jeeto', delivery(23, 4)],
  ['Taxi Neem', 'car', 'Toyota', 'Etios', taxi(31, 'Varelipur Junction', 5, 22)],
  ['Taxi Peepal', 'car', 'Maruti Suzuki', 'Swift', taxi(32, 'Inter-State Bus Stand', 3.5, 20)],
  ['Taxi Champa', 'car', 'Toyota', 'Innova', taxi(33, 'Hotel Jheel Mahal', 8.5, 2.5)],
  ['Taxi Ashok', 'car', 'Maruti Suzuki', 'Ciaz', taxi(34, 'City Mall', 11.5, 4.5)],
  ['Taxi Kadamb', 'car', 'Toyota', 'Etios', taxi(35, 'Varelipur Junction', 16, 9)],
  ['Taxi Bakul', 'car', 'Tata', 'Tata Tigor', taxi(36, 'District Hospital', 18, 12)],
  ['Taxi Mogra', 'car', 'Maruti Suzuki', 'Baleno', taxi(37, 'Purvi Nagar Market', 20, 13.5)],
  ['Taxi Juhi', 'car', 'Tata', 'Tata Zest', taxi(38, 'Neel Vihar Market', 10, 3)],
  ['Taxi Amla', 'car', 'Toyota', 'Etios Liva', taxi(39, 'Tulsi Wadi Market', 6.5, 23)],
  [
    'Ambulance 1',
    'car',
    'Mahindra',
    'Bolero',
    {
      base: site('District Hospital'),
      to: [...some(sitesOf('home', 'shop'), 9, 41), site('Jeevan Jyoti Hospital')],
      from: 13,
      until: 12,
      rest: [2, 7],
      running: 0.8,
    },
  ],
  [
    'Patrol East',
    'car',
    'Mahindra',
    'Scorpio',
    { ...taxi(42, 'Kinare Market', 9.5, 8.5), rest: [0.3, 1.5], running: 0.9 },
  ],
  [
    'Patrol West',
    'car',
    'Mahindra',
    'Thar',
    { ...taxi(43, 'Town Hall', 17, 16), rest: [0.3, 1.5], running: 0.9 },
  ],
  [
    'Courier Asha',
    'mobile',
    'Mahindra',
    'Jeeto',
    { ...taxi(51, 'Chowk Market', 9, 20.5), to: some(town, 14, 51), rest: [2, 8] },
  ],
  [
    'Night Kitchen Rider',
    'mobile',
    'Mahindra',
    'Jeeto',
    { ...taxi(52, 'Sarafa Market', 17.5, 6), to: some(town, 14, 52), rest: [2, 6] },
  ],
  [
    'Road Sweeper 1',
    'device',
    'Tata',
    'Tata Ace',
    { ...taxi(53, 'Water Works', 16.5, 15), rest: [0.3, 1], running: 0.95 },
  ],
  [
    'Lake Boat Hansa',
    'raft',
    '',
    '',
    { base: ghats[5], to: ghats.slice(5), from: 6.5, until: 20, rest: [4, 12], running: 0.5 },
  ],
  [
    'River Patrol',
    'raft',
    '',
    '',
    { base: ghats[2], to: ghats.slice(0, 5), from: 12, until: 11, rest: [1, 4], running: 0.9 },
  ],
  [
    'Cold Store Truck',
    'truck',
    'Tata',
    'Prima Series',
    {
      base: site('Cold Store Varelipur'),
      to: some(shops, 5, 61),
      from: 4.5,
      until: 10,
      rest: [15, 40],
      running: 1,
      neverOff: true,
    },
    'idles',
  ],
  [
    'Mobile Generator',
    'device',
    'Tata',
    'Tata Xenon XT',
    {
      base: site('Naya Maidan'),
      to: [site('Town Hall'), site('Tara Bagh')],
      from: 14,
      until: 17.5,
      rest: [40, 70],
      running: 1,
      neverOff: true,
    },
    'idles',
  ],
  ['Spare Bus', 'bus', 'Bus', 'SchoolBus', { base: depot }, 'parked'],
  ['Office Car', 'car', 'Toyota', 'Fortuner', { base: site('Lake View Apartments') }, 'parked'],
  ['Quarry Tipper', 'truck', 'Tata', 'Novus Series', delivery(71, 0), 'silent'],
  ['Survey Jeep', 'car', 'Mahindra', 'Bolero Camper', taxi(72, 'Power House', 8, 19), 'silent'],
  ['New Van', 'car', 'Maruti Suzuki', 'Eeco', { base: depot }, 'never'],
  ['Old Tempo', 'truck', 'Mahindra', 'alfa', { base: depot }, 'no-device'],
];

/** They drive what gets a device later. */
const NEWCOMERS: Row[] = ['Town Hall', 'Chowk Market', 'City Mall', 'Naya Maidan'].map(
  (base, i): Row => [
    `Newcomer ${i + 1}`,
    'car',
    '',
    '',
    { ...taxi(81 + i, base, 4 * i + 1, 4 * i), rest: [0.3, 1], running: 0.95 },
  ],
);

/**
 * Newcomers come last, so the fleet's numbers don't depend on them and ROWS.length is the border
 * between the two.
 */
const ALL_ROWS = [...ROWS, ...NEWCOMERS];

const FIRST =
  'Ramesh Sunita Harish Imran Gurpreet Lata Mohan Farida Dinesh Kavita Joseph Anil Rekha Salim Vinod Meena Prakash Tarun Nasreen Bhola Suresh Geeta Yusuf Kishan Pooja Balbir Hemant Rukmini Ashraf Devi Naveen Sarita Omkar Jaspal Usha Rafiq'.split(
    ' ',
  );
const LAST =
  'Yadav Verma Chauhan Qureshi Gill Joshi Saini Ansari Tomar Nair Mathew Rawat Bisht Khan Solanki Pal Mehra Bose Shaikh Ram'.split(
    ' ',
  );

/**
 * By row, whether somebody drives it: school buses and duties, but not vehicles with only a base.
 * The test for a string must come first, because `in` throws on one.
 */
const manned = ALL_ROWS.map(([, , , , work]) => typeof work === 'string' || 'to' in work);

const all: WorldVehicle[] = ALL_ROWS.map(([name, kind, make, model, , habit], i) => {
  // Newcomers and 'no-device' rows get device id 0, an empty uniqueId and no driver. A 'silent' or
  // 'never' vehicle does have a device here; how it behaves is left to its habit.
  const device = i < ROWS.length && habit !== 'no-device';
  // 23 letters, without I, O and Q. The first on the plate runs through A to E and the second
  // moves on by seven, so row 4 gets E and, from 28 % 23 = 5, F. As 5 and 23 share no factor, a
  // pair of letters comes back only after 115 rows.
  const letters = 'ABCDEFGHJKLMNPRSTUVWXYZ';
  return {
    id: 101 + i,
    deviceId: device ? 1001 + i : 0,
    uniqueId: device ? `86${String(4_507_030_000_000 + Math.floor(random(i, 1) * 9e9))}` : '',
    name,
    plate: `VP 07 ${letters[i % 5]}${letters[(i * 7) % 23]} ${1000 + Math.floor(random(i, 2) * 9000)}`,
    kind,
    make,
    model,
    driverId: manned[i] && device ? 501 + i : null,
    routeId: ALL_ROWS[i][4] === 'school' ? i + 1 : null,
    habit: habit ?? 'drives',
  };
});

/**
 * Without the newcomers, who are exported apart from the fleet although their ids follow on from
 * it.
 */
export const vehicles = all.slice(0, ROWS.length);
export const newcomers = all.slice(ROWS.length);

/**
 * The index is that of the vehicle, not of the driver, so a vehicle without a driver leaves a gap
 * instead of shifting the names after it. First names start again after 36 rows, but surnames move
 * on by three among 20, so row 36 pairs the first name of row 0 with a different surname.
 */
export const drivers: Driver[] = vehicles.flatMap(({ driverId }, i) =>
  driverId
    ? {
        id: driverId,
        name: `${FIRST[i % FIRST.length]} ${LAST[(i * 3) % LAST.length]}`,
        mobile: `90000${String(10_000 + Math.floor(random(i, 3) * 89_999))}`,
        rfid: String(4_100_000 + Math.floor(random(i, 4) * 899_999)).padStart(10, '0'),
      }
    : [],
);

/**
 * Pairs a vehicle with the work of its row by index, so `all` must keep the order and length of
 * ALL_ROWS.
 */
const byId = new Map(all.map((vehicle, i) => [vehicle.id, { vehicle, work: ALL_ROWS[i][4] }]));

/**
 * Finds newcomers too, unlike a search in `vehicles`. An unknown id gives undefined.
 */
export const find = (vehicleId: number) => byId.get(vehicleId);
