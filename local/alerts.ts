/*
 * Works out alerts afresh on request from where the vehicles drove. Both calls go through today to
 * alertsBetween, which joins the events of journeys with those of silences, cuts them to the
 * window and sorts them. The two helpers may hand back events outside the window, so they depend
 * on that cut.
 */
import type { AlertNotificationRecord } from '../src/app/entity';
import { alertSettingsOf } from './alert-settings';
import { clock, DAY, HOUR } from './core/clock';
import type { Domain } from './core/services';
import { page } from './core/table';
import { at, fixes, journeys } from './driving';
import { carrierOf, vehiclesOf, type VehicleRow } from './fleet';
import { crossings } from './geofences';
import { installed } from './history';
import type { UserRow } from './users';
import { placeName, type Fix, type Journey, type Point } from './world';

const KMH_PER_KNOT = 1.852;
/** A device that has been silent for so long counts as disconnected. */
const SILENCE = 12 * HOUR;

export type AlertEvent = AlertNotificationRecord & Point & { vehicle: VehicleRow };

export const alertOperations: Domain = ({ api }) => {
  api.get('alerts/notifications', ({ user, query }) =>
    page(query, today(user), ({ alertType, message }) => [alertType, message]),
  );

  api.get('alerts/notifications/count', ({ user }) => ({ totalRecords: today(user).length }));
};

/**
 * Runs from midnight in the server's time zone to the present. The clock is read once, so both
 * bounds belong to the same day.
 */
function today(user: UserRow): AlertEvent[] {
  const now = clock.now();
  return alertsBetween(vehiclesOf(user), new Date(now).setHours(0, 0, 0, 0), now);
}

/** What happened to the vehicles, as far as their alert settings ask to be told. Newest first. */
export function alertsBetween(vehicles: VehicleRow[], from: number, to: number): AlertEvent[] {
  return vehicles
    .flatMap((vehicle) => {
      const since = installed(vehicle.deviceId, from);
      // The window is half open: an event exactly at to is left for the next window, so adjoining
      // windows don't tell it twice.
      return [...journeyAlerts(vehicle, since, to), ...silenceAlerts(vehicle, since, to)].filter(
        ({ startTime }) => since <= startTime && startTime < to,
      );
    })
    .sort((a, b) => b.startTime - a.startTime);
}

function journeyAlerts(vehicle: VehicleRow, from: number, to: number): AlertEvent[] {
  const carrier = carrierOf(vehicle.deviceId);
  if (!carrier) {
    return [];
  }
  const settings = alertSettingsOf(vehicle.deviceId!);
  const name = vehicle.vehicleDisplayName;
  const events: AlertEvent[] = [];
  const tell = (alertType: string, message: string, point: Point, startTime: number) =>
    events.push(alert(vehicle, alertType, message, point, startTime));

  // Looks back a day further, so that a journey begun before the window can still tell its end,
  // its crossings or its top speed.
  for (const journey of journeys(carrier.id, from - DAY, to)) {
    const { start, end, startPoint, endPoint, over } = journey;
    if (settings.notifyIgnition) {
      tell('Ignition On', `${name} was started at ${journey.from}`, startPoint, start);
      // A journey still under way has no end to tell. A missing fix at the end counts as ignition
      // off.
      if (over && !at(carrier.id, end)?.ignition) {
        tell('Ignition Off', `${name} was switched off at ${journey.to}`, endPoint, end);
      }
    }
    if (settings.notifyGeofence) {
      const way = fixes(carrier.id, start, Math.min(end, to));
      for (const { fence, isIn, point } of crossings(vehicle.deviceId!, way)) {
        const [title, verb] = isIn ? ['Geofence In', 'entered'] : ['Geofence Out', 'left'];
        tell(title, `${name} ${verb} ${fence}`, point, point.time);
      }
    }
    if (settings.notifySpeed && journey.maxKnots * KMH_PER_KNOT > settings.speedLimit) {
      const fastest = fastestFix(journey, installed(vehicle.deviceId, start), to);
      // Compares the rounded speed again, so no message shows the limit itself as too fast. With a
      // limit of 80, 43.4 knots are 80.38 km/h and pass the first test, but round to 80 and tell
      // nothing.
      const speed = Math.round((fastest?.speedKnots ?? 0) * KMH_PER_KNOT);
      if (fastest && speed > settings.speedLimit) {
        const { latitude, longitude } = asSent(fastest);
        const street = placeName(latitude, longitude);
        tell('Over Speed', `${name} drove ${speed} km/h near ${street}`, fastest, fastest.time);
      }
    }
  }
  return events;
}

function silenceAlerts(vehicle: VehicleRow, from: number, to: number): AlertEvent[] {
  const carrier = carrierOf(vehicle.deviceId);
  if (!carrier || !alertSettingsOf(vehicle.deviceId!).notifyDeviceDisconnect) {
    return [];
  }
  const message = `${vehicle.vehicleDisplayName} has not been heard of for 12 hours`;
  // Keyed by the moment of notice, so a silence met on several days is told once. Last heard on
  // Monday at 08:00, looks on Tuesday and Wednesday at 10:00 both give Monday 20:00 and fill one
  // entry.
  const events = new Map<number, AlertEvent>();
  // A device may fall silent several times. Each day is asked for the last that it heard.
  for (let time = to; time > from; time -= DAY) {
    const last = at(carrier.id, time);
    const noticed = last ? last.time + SILENCE : 0;
    if (last && noticed <= time) {
      events.set(noticed, alert(vehicle, 'Device Disconnect', message, last, noticed));
    }
  }
  return [...events.values()];
}

function alert(
  vehicle: VehicleRow,
  alertType: string,
  message: string,
  point: Point,
  startTime: number,
): AlertEvent {
  return { vehicle, alertType, message, startTime, ...asSent(point) };
}

/**
 * Rounds to six decimals and turns the text back into a number: 12.3456789 becomes 12.345679.
 */
const asSent = ({ latitude, longitude }: Point): Point => ({
  latitude: Number(latitude.toFixed(6)),
  longitude: Number(longitude.toFixed(6)),
});

/**
 * Of equally fast fixes the first stays. Without fixes the result is undefined.
 */
function fastestFix({ vehicleId, end }: Journey, from: number, to: number): Fix | undefined {
  return fixes(vehicleId, from, Math.min(end, to)).reduce<Fix | undefined>(
    (fastest, fix) => (fastest && fastest.speedKnots >= fix.speedKnots ? fastest : fix),
    undefined,
  );
}
