import { inject } from '@angular/core';

import type { VehicleRecord } from '../../../entity';
import { VehicleManagerService } from '../../backend/services';
import type { Latest } from '../latest/latest';
import { wholeList } from '../paged-list/whole-list';

/** All vehicles of the user, asked for at once. For a `vk-vehicle-select`, or to look one up. */
export function vehicleList(): Latest<void, VehicleRecord[]> {
  const client = inject(VehicleManagerService);
  return wholeList((page) => client.fetchVehicleList(page), 'vehicleId');
}
