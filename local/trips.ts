import type { TripRow, TripTrace } from '../src/app/entity';
import { alertSettingsOf } from './alert-settings';
import { nothing, refuse } from './core/answers';
import { instant } from './core/fields';
import type { Domain } from './core/services';
import { carrierOf, ownDevice } from './fleet';
import { fixes, type Fix } from './world';

export const tripOperations: Domain = ({ api }) => {
  api.get('devices/:id/trips/currenttrip', ({ user, params, query }): TripTrace<TripRow> => {
    const { deviceId } = ownDevice(user, params['id']);
    const [from, to] = dayOf(query['date']);
    const driven = drivenFixes(deviceId, from, to);
    return {
      data: driven.length ? driven.map(tripRow) : nothing('No Trip Found'),
      speed: alertSettingsOf(deviceId).speedLimit,
    };
  });
};

/** What a device sent while its vehicle was under way, and the last word of each stop. */
export function drivenFixes(deviceId: number, from: number, to: number): Fix[] {
  const carrier = carrierOf(deviceId);
  const sent = carrier ? fixes(carrier.id, from, to) : [];
  return sent.filter((fix, index) => fix.ignition || sent[index - 1]?.ignition);
}

function tripRow(fix: Fix, index: number, all: Fix[]): TripRow {
  const before = all[index - 1];
  const begins = fix.ignition && !before?.ignition;
  return [
    fix.latitude.toFixed(6),
    fix.longitude.toFixed(6),
    fix.time,
    fix.speedKnots.toFixed(2),
    before ? Math.max(0, fix.odometerKm - before.odometerKm).toFixed(4) : 0,
    null,
    null,
    begins ? 'start' : fix.ignition ? '' : 'stop',
  ];
}

function dayOf(date: string | undefined): [from: number, to: number] {
  let day: Date;
  try {
    day = new Date(instant(date));
  } catch {
    return refuse('Please choose a day');
  }
  const [year, month, date_] = [day.getFullYear(), day.getMonth(), day.getDate()];
  return [new Date(year, month, date_).getTime(), new Date(year, month, date_ + 1).getTime()];
}
