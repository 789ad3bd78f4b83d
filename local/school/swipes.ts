/** Cards that the children hold to the reader as they board. */
import { clock, DAY } from '../core/clock';
import { busRoutes, busRuns, pick, random, type BusRun, type BusStop } from '../world';
import { schools } from './roster';
import { students, type StudentRow } from './students';

export interface Swipe {
  student: StudentRow;
  run: BusRun;
  stop: BusStop;
  time: number;
}

const SECOND = 1000;

/** The swipes of the runs that began in the window, oldest first. */
export function swipesBetween(routeId: number, from: number, to: number): Swipe[] {
  const children = students.all().filter((student) => boardsAt(student)?.routeId === routeId);
  const now = clock.now();
  return busRuns(routeId, from, Math.min(to, now), now)
    .flatMap((run) => swipesOf(run, children))
    .sort((a, b) => a.time - b.time);
}

function swipesOf(run: BusRun, children: StudentRow[]): Swipe[] {
  const { stops } = busRoutes.find(({ id }) => id === run.routeId)!;
  const day = new Date(run.start).setHours(0, 0, 0, 0);
  return children.flatMap((student): Swipe[] => {
    // In the queue. Whoever joins the school later changes nobody's.
    const place = student.studentId % 30;
    const isMorning = run.shift === 'morning';
    const stop = isMorning
      ? stops.find(({ id }) => id === boardsAt(student)?.stoppageId)
      : stops.at(-1);
    const arrival = run.arrivals.find(({ stopId }) => stopId === stop?.id)?.time;
    // In the morning the bus waits for them, in the afternoon they wait for it to leave.
    const time = isMorning
      ? (arrival ?? Infinity) + (4 + (place % 9) * 3) * SECOND
      : run.start - (20 + place * 7) * SECOND;
    const isEnrolled = student.enrollmentDate < day + DAY;
    // Nobody misses the first day.
    const isIll = student.enrollmentDate < day && random(student.studentId, day / DAY) < 0.06;
    return stop && time <= clock.now() && isEnrolled && !isIll
      ? [{ student, run, stop, time }]
      : [];
  });
}

/** A child whose stop the office has not entered boards all the same. */
function boardsAt(student: StudentRow) {
  if (student.stop) {
    return student.stop;
  }
  const school = schools.find(({ schoolId }) => schoolId === student.schoolId);
  const stops = busRoutes
    .filter((route) => route.stops.at(-1)!.name === school?.schoolName)
    .flatMap(({ id, stops }) => stops.slice(0, -1).map((stop) => [id, stop.id] as const));
  const [routeId, stoppageId] = pick(stops, student.studentId, 31);
  return { routeId, stoppageId };
}
