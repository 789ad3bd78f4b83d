import type { RouteStopTimes, StopArrivals } from '../../src/app/entity';
import { nothing } from '../core/answers';
import { clock } from '../core/clock';
import { instant, listOf, number, read, text } from '../core/fields';
import type { Domain } from '../core/services';
import { ownRoute, type RouteRow } from '../routes';
import { busRoutes, busRuns, type BusRun } from '../world';

/** When the buses came to their stops, beside the timetable. */
export const arrivalOperations: Domain = ({ api }) => {
  api.post('route/stoppage', 'ROUTE_DASHBOARD', ({ user, body }): StopArrivals => {
    const { routeIds, fromDate, shift } = read(body, {
      routeIds: listOf(number),
      fromDate: instant,
      shift: text,
    });
    const records = routeIds.flatMap((id): RouteStopTimes[] => {
      const route = ownRoute(user, id);
      const stops = timetableOf(route, shift);
      if (!stops.length) {
        return [];
      }
      const run = runsOf(route, fromDate).find(
        (candidate) => shiftOf(candidate) === shiftKey(shift),
      );
      return [
        {
          routeId: route.routeId,
          routeName: route.routeName,
          stoppageTimeModelList: stops.map(({ stoppageId, name, stoppageTime }) => ({
            address: addressOf(route.routeId, stoppageId) ?? name,
            stoppageTime,
            time: run?.arrivals.find(({ stopId }) => stopId === stoppageId)?.time ?? 0,
          })),
        },
      ];
    });
    return records.length ? { records } : nothing();
  });
};

/** The stops of a shift in the order in which its bus comes to them. */
export function timetableOf({ stops, schedules }: RouteRow, shift: string) {
  const schedule = schedules.find((candidate) => shiftKey(candidate.shift) === shiftKey(shift));
  return stops
    .map((stop) => ({
      ...stop,
      stoppageTime: schedule?.rows.get(stop.stoppageId)?.stoppageTime ?? '',
    }))
    .filter(({ stoppageTime }) => stoppageTime)
    .sort((a, b) => a.stoppageTime.localeCompare(b.stoppageTime));
}

/** The runs on a route on the day of this time, as far as its buses were mapped to it. */
export function runsOf({ routeId, vehicleIds, servedUntil }: RouteRow, time: number): BusRun[] {
  const now = clock.now();
  const day = new Date(time);
  const from = day.setHours(0, 0, 0, 0);
  const to = day.setDate(day.getDate() + 1);
  return busRuns(routeId, from, Math.min(to, now), now).filter(
    ({ vehicleId, start }) =>
      vehicleIds.includes(vehicleId) || start < (servedUntil.get(vehicleId) ?? 0),
  );
}

/** Timetables say "Evening" where the town says "afternoon". */
export const shiftOf = ({ shift }: BusRun) => (shift === 'morning' ? 'morning' : 'evening');

const shiftKey = (shift: string) => shift.toLowerCase();

const addressOf = (routeId: number, stopId: number) =>
  busRoutes.find(({ id }) => id === routeId)?.stops.find(({ id }) => id === stopId)?.address;
