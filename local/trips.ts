/*
 * Answers with the points that a device sent, either journey by journey for one day or as a single
 * trace for any period. Both forms give each point its distance from the one before, taken from
 * the odometer, and add the speed limit from the alert settings.
 */
import type { TripRow, TripTrace } from '../src/app/entity';
import { alertSettingsOf } from './alert-settings';
import { nothing, refuse } from './core/answers';
import { clock, DAY } from './core/clock';
import { instant, read } from './core/fields';
import type { Domain } from './core/services';
import { at, fixes, journeys } from './driving';
import { carrierOf, ownDevice } from './fleet';
import { installed, traceOf } from './history';
import type { Fix } from './world';

export const tripOperations: Domain = ({ api }) => {
  api.get('devices/:id/trips/currenttrip', ({ user, params, query }): TripTrace<TripRow> => {
    const { deviceId } = ownDevice(user, params['id']);
    const trips = tripsBetween(deviceId, ...dayOf(query['date']));
    return {
      data: trips.length ? trips.flatMap(tripRows) : nothing('No Trip Found'),
      speed: alertSettingsOf(deviceId).speedLimit,
    };
  });

  api.post('devices/:id/trips/nearestdetails', 'anybody', ({ user, params, body }): TripTrace => {
    const { deviceId } = ownDevice(user, params['id']);
    const { startTime, endTime } = read(body, { startTime: instant, endTime: instant });
    const trace = traceOf(deviceId, startTime, endTime);
    // The first point has no predecessor and gets the number 0; the others get text, so 10.5 km
    // followed by 10.75 km gives `0.2500`.
    return {
      data: trace.map((fix, index) => ({
        latitude: fix.latitude.toFixed(6),
        longitude: fix.longitude.toFixed(6),
        speed: fix.speedKnots.toFixed(2),
        time: fix.time,
        dist: index ? (fix.odometerKm - trace[index - 1]!.odometerKm).toFixed(4) : 0,
      })),
      speed: alertSettingsOf(deviceId).speedLimit,
    };
  });
};

/** What a device sent on each journey in the window; one that began before it is cut. */
export function tripsBetween(deviceId: number, since: number, to: number): Fix[][] {
  const from = installed(deviceId, since);
  const carrier = carrierOf(deviceId);
  if (!carrier) {
    return [];
  }
  const now = clock.now();
  // Looks a day further back to find journeys already under way when the window opens. With a
  // window from midnight, one from 23:50 to 00:20 is found and then cut to its points from 00:00
  // on.
  return journeys(carrier.id, from - DAY, to, now)
    .filter(({ end }) => end > from)
    .map(({ start, end, over }) => {
      const sent = fixes(carrier.id, Math.max(start, from), Math.min(end, to));
      // Only a finished journey that ends before the window does gets its end point added; one
      // still under way stops at the last point sent.
      const last = over && end < to ? at(carrier.id, end) : null;
      return last ? [...sent, last] : sent;
    })
    .filter((trip) => trip.length > 1);
}

/**
 * The place in the row gives each value its meaning. `tripsBetween` leaves out trips of fewer than
 * two points, so the first row is never also the last. The last row says `stop` even while the
 * journey goes on.
 */
function tripRows(trip: Fix[]): TripRow[] {
  return trip.map((fix, index) => [
    fix.latitude.toFixed(6),
    fix.longitude.toFixed(6),
    fix.time,
    fix.speedKnots.toFixed(2),
    index ? (fix.odometerKm - trip[index - 1]!.odometerKm).toFixed(4) : 0,
    null,
    null,
    index === 0 ? 'start' : index === trip.length - 1 ? 'stop' : '',
  ]);
}

function dayOf(date: string | undefined): [from: number, to: number] {
  let day: Date;
  // Whatever `instant` objects to, the user reads the same simple request.
  try {
    day = new Date(instant(date));
  } catch {
    return refuse('Please choose a day');
  }
  const [year, month, date_] = [day.getFullYear(), day.getMonth(), day.getDate()];
  // From midnight to midnight in local time. Counting up the day, not adding 24 hours, stays right
  // when the clocks change, and 32 January becomes 1 February.
  return [new Date(year, month, date_).getTime(), new Date(year, month, date_ + 1).getTime()];
}
