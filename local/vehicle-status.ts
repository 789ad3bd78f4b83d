/*
 * Sorts a vehicle's last location into one of five statuses and counts a user's vehicles by them.
 * COUNTED links the two halves: its keys are the statuses and its values the field names of the
 * counts, so a new status needs an entry there.
 */
import type { LastLocation, LiveStatusCounts } from '../src/app/entity';
import { listStatus } from '../src/app/modules/tracker/vehicle-state';
import { clock, monthStart } from './core/clock';
import type { Domain } from './core/services';
import { positionOf, vehiclesOf } from './fleet';

const COUNTED = {
  Running: 'start',
  Idle: 'idle',
  Stop: 'stop',
  'No Data': 'no_status',
  'Never Data': 'never_data',
} as const;

export type VehicleStatus = keyof typeof COUNTED;

/** What the vehicle list shows. Of the silent vehicles, those heard of this month stand on its bill. */
export function statusOf(last: LastLocation | undefined): VehicleStatus {
  const now = clock.now();
  // A missing location counts as time 0 and so never as this month. A device last heard on the
  // 31st changes from No Data to Never Data when the next month begins.
  const heardThisMonth = (last?.deviceTime ?? 0) >= monthStart(now);
  return (
    {
      moving: 'Running',
      idle: 'Idle',
      stopped: 'Stop',
      'no-data': heardThisMonth ? 'No Data' : 'Never Data',
    } as const
  )[listStatus(last, now)];
}

export const vehicleStatusOperations: Domain = ({ api }) => {
  api.get('vehicles/status', ({ user }) => {
    const counts: LiveStatusCounts = { start: 0, idle: 0, stop: 0, no_status: 0, never_data: 0 };
    for (const { deviceId } of vehiclesOf(user)) {
      counts[COUNTED[statusOf(positionOf(deviceId))]]++;
    }
    return counts;
  });
};
