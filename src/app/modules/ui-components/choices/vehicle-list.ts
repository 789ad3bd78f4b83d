import { inject } from '@angular/core';
import { map } from 'rxjs';

import type { VehicleRecord } from '../../../entity';
import { VehicleManagerService } from '../../backend/services';
import { type Latest, latest } from '../latest/latest';

/** All vehicles of the user, asked for at once. For a `vk-vehicle-select`, or to look one up. */
export function vehicleList(): Latest<void, VehicleRecord[]> {
  const client = inject(VehicleManagerService);
  const everything = { page: 0, pageSize: 10_000, searchText: '', sort: {}, searchParameter: {} };
  const vehicles = latest(() =>
    client.fetchVehicleList(everything).pipe(map(({ records }) => records)),
  );
  vehicles.ask();
  return vehicles;
}
