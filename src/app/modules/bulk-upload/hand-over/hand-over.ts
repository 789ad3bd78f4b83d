import type { Observable } from 'rxjs';

import type { Id, VehicleRecord } from '../../../entity';
import type { VehicleManagerService } from '../../backend/services';

/** What is done to the vehicles of a user. */
export interface HandOver {
  /** Who gets them: one user, several, or nobody. */
  to: 'one' | 'many' | 'nobody';
  button: string;
  /** "Do you want to share 3 Vehicle(s)". */
  verb: string;
  /** "3 vehicle(s) shared". */
  done: string;
  send(client: VehicleManagerService, order: HandOverOrder): Observable<unknown>;
}

export interface HandOverOrder {
  fromUserId: string;
  toUsers: Id[];
  vehicleIds: string[];
}

/** Moves the picked vehicles to the top of the other list, the last of them first. */
export function move(
  picked: readonly Id[],
  from: readonly VehicleRecord[],
  to: readonly VehicleRecord[],
): { from: VehicleRecord[]; to: VehicleRecord[] } {
  const ids = new Set(picked);
  const isPicked = ({ vehicleId }: VehicleRecord) => ids.has(vehicleId!);
  return {
    from: from.filter((vehicle) => !isPicked(vehicle)),
    to: [...from.filter(isPicked).reverse(), ...to],
  };
}
