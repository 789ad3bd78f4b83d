/** The families whose children ride the school buses. Plain data, from which the tables begin. */
import { busRoutes, pick, random } from '../world';

export interface Child {
  name: string;
  admissionNumber: string;
  className: string;
  rollNumber: string;
  address: string;
  cardId: string;
  schoolId: number;
  routeId: number;
  /** Where the child boards. The office has not told the system everybody's stop. */
  stopId?: number;
  /**
   * A span, not a date: the student table subtracts it from the current time to get an enrollment
   * date. The loop below fills in 60 days or more.
   */
  daysEnrolled: number;
}

export interface Family {
  userId: number;
  parentName: string;
  mobile: string;
  email: string;
  children: Child[];
}

/**
 * The names matter beyond display: a route's last stop must bear exactly one of them for its
 * children to get that school, else they fall back to school 1.
 */
export const schools = [
  { schoolId: 1, schoolName: 'Saranya Public School', code: 'SARANYA' },
  { schoolId: 2, schoolName: 'Bal Niketan School', code: 'NIKETAN' },
];

const words = (text: string) => text.split(' ');
const CHILDREN = words(
  'Aarav Ananya Vihaan Diya Arjun Ishita Kabir Myra Reyansh Sara Advait Navya Zoya Rohan Tara Ayaan Kiara Dev Meher Nikhil Pari Samar Riya Yash Inaya Omkar Trisha Harsh Leela Faiz',
);
const PARENTS = words(
  'Sanjay Neha Rajesh Priya Amit Shabana Vikram Anjali Manoj Deepa Irfan Ritu Suresh Kavya Thomas Sneha Gaurav Nidhi Harpreet Swati Alok Fatima Nitin Pallavi Rakesh Jaya',
);
const SURNAMES = words(
  'Sharma Iyer Reddy Khanna Siddiqui Bhatt Kapoor Menon Pillai Saxena Grewal Das Kulkarni Farooqui Jain Mishra Dutta Shetty Fernandes Rathore Chopra Ahmad',
);

/**
 * Filled by the loop below in the order of routes and stops. Ids, keys and `last` depend on its
 * length, so a change in that order gives families other data.
 */
export const families: Family[] = [];

/** The one of the README: signs in with the school code and the admission number 1042. */
const ravi: Family = {
  userId: 6,
  parentName: 'Ravi',
  mobile: '+91-9810067890',
  email: 'ravi@home.example',
  children: [],
};

for (const route of busRoutes) {
  const school = schools.find(({ schoolName }) => schoolName === route.stops.at(-1)!.name);
  // The last stop is left out, being the one compared with the school names: children board at the
  // others.
  for (const stop of route.stops.slice(0, -1)) {
    // A random value of 0.5 gives 2 + 2 = 4 children for the stop.
    const count = 2 + Math.floor(4 * random(stop.id, 1));
    for (let seat = 0; seat < count; seat++) {
      const isFirst = route.id === 3 && stop === route.stops[0] && !seat;
      // Now and then a brother or a sister boards too.
      const family = isFirst ? ravi : seat && random(stop.id, seat, 2) < 0.12 ? last() : next();
      // A family from `last` is in the list already and must not enter twice. A new one has to
      // enter before the key is made from the length.
      if (!families.includes(family)) families.push(family);
      // Distinct for each child while a family has fewer than ten. The second family's first child
      // gets 20 and the admission number 1120, a sibling 21 and 1121.
      const key = families.length * 10 + family.children.length;
      // No two of one family have the same name.
      const names = CHILDREN.filter(
        (name) => !family.children.some((other) => other.name.startsWith(`${name} `)),
      );
      const level = 1 + Math.floor(10 * random(key, 3));
      family.children.push({
        name: `${pick(names, key, 4)} ${family.parentName.split(' ')[1] ?? 'Menon'}`,
        admissionNumber: isFirst ? '1042' : `${1100 + key}`,
        className: `${level} ${pick(['A', 'B', 'C'], key, 5)}`,
        rollNumber: `${1 + Math.floor(42 * random(key, 6))}`,
        address:
          family.children[0]?.address ??
          `${1 + Math.floor(90 * random(key, 7))} ${stop.name.replace(/,/g, '')}`,
        cardId: `00${41_000_000 + key * 613}`,
        schoolId: school?.schoolId ?? 1,
        routeId: route.id,
        stopId: isFirst || random(key, 8) < 0.88 ? stop.id : undefined,
        daysEnrolled: 60 + Math.floor(600 * random(key, 9)),
      });
    }
  }
}

/**
 * Only builds the family; the caller adds it. Two calls without adding between them would give the
 * same ids. With an empty list, n is 1, the user id 1001 and the mobile ends in 10037.
 */
function next(): Family {
  const n = families.length + 1;
  const [first, surname] = [pick(PARENTS, n, 10), pick(SURNAMES, n, 11)];
  return {
    userId: 1000 + n,
    parentName: `${first} ${surname}`,
    mobile: `+91-98200${10_000 + n * 37}`,
    email: `${first}.${surname}${n}@home.example`.toLowerCase(),
    children: [],
  };
}

/**
 * Needs a family in the list. The loop asks for it only from a stop's second seat on, so siblings
 * share a stop.
 */
function last(): Family {
  return families.at(-1)!;
}
