/*
 * Sums up journeys and stops per vehicle, for a whole window or for each day in it. Both reports
 * fetch the two lists from the history, measure the standing time with standing and let summary
 * build the row. The daily one groups the journeys by the day on which they start before that.
 */
import type { DailySummaryRow, MonthlySummaryRow } from '../../src/app/entity';
import type { Service } from '../core/services';
import { vehiclesOf, type VehicleRow } from '../fleet';
import { journeysOf, stopsOf } from '../history';
import type { Journey, Stop } from '../world';
import { report, round, windowOf } from './report';

export function summaryReports(api: Service): void {
  report(api, 'summaryreport', 'MONTHLY_SUMMARY_REPORT', (query) => {
    const [from, to] = windowOf(query);
    return vehiclesOf(query.user)
      .filter(({ deviceId }) => deviceId)
      .map((vehicle) =>
        summary(
          vehicle,
          journeysOf(vehicle.deviceId, from, to),
          standing(stopsOf(vehicle.deviceId, from, to), from, to),
        ),
      );
  });

  report(api, 'dailysummaryreport', 'DAILY_SUMMARY_REPORT', (query) => {
    const [from, to] = windowOf(query);
    return vehiclesOf(query.user)
      .flatMap((vehicle): DailySummaryRow[] => {
        const stops = stopsOf(vehicle.deviceId, from, to);
        const trips = journeysOf(vehicle.deviceId, from, to);
        // A day without a trip has no group and so no row, even if the vehicle stood all day.
        return [...byDay(trips)].map(([day, ofDay]) => {
          // Moves the date instead of adding 24 hours, so that the end is midnight also on a day
          // when the clocks change.
          const next = new Date(day).setDate(new Date(day).getDate() + 1);
          // The first and last day are cut to the window: asked from 10:00, the first day counts
          // standing time from 10:00.
          const stopped = standing(stops, Math.max(day, from), Math.min(next, to));
          return {
            ...summary(vehicle, ofDay, stopped),
            tripStartTime: ofDay[0]!.start,
            uniqueId: vehicle.deviceId!,
          };
        });
      })
      .sort((a, b) => dayOf(a.tripStartTime) - dayOf(b.tripStartTime));
  });
}

/** The sums of the vehicle's rows in the day report, and the time that it stood. */
function summary(vehicle: VehicleRow, trips: Journey[], stoptime: number): MonthlySummaryRow {
  const sum = (value: (trip: Journey) => number) =>
    trips.reduce((total, trip) => total + value(trip), 0);
  const totaltime = sum(({ start, end }) => end - start);
  // Each trip is rounded first, as in its own row: two trips of 1.004 km give 2.00, not 2.01. The
  // outer round removes what adding decimals leaves behind.
  const distanceinkms = round(sum(({ km }) => round(km)));
  return {
    name: vehicle.vehicleDisplayName!,
    regNumber: vehicle.vehicleNumber!,
    idletime: sum(({ idleMs }) => idleMs),
    stoptime,
    totaltime,
    avgSpeed: totaltime ? round((distanceinkms / totaltime) * 3_600_000) : 0,
    distanceinkms,
  };
}

/**
 * Counts the part of each stop that lies in the window. Without the 0, a stop outside it would
 * take time away.
 */
const standing = (stops: Stop[], from: number, to: number) =>
  stops.reduce(
    (total, { start, end }) => total + Math.max(0, Math.min(end, to) - Math.max(start, from)),
    0,
  );

const dayOf = (time: number) => new Date(time).setHours(0, 0, 0, 0);

function byDay(trips: Journey[]): Map<number, Journey[]> {
  const days = new Map<number, Journey[]>();
  for (const trip of trips) {
    const day = dayOf(trip.start);
    days.set(day, [...(days.get(day) ?? []), trip]);
  }
  return days;
}
