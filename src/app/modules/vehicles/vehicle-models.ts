import { inject } from '@angular/core';
import { forkJoin, throwIfEmpty } from 'rxjs';

import type { MasterDataItem } from '../../entity';
import { VehicleManagerService } from '../backend/services';
import { type Latest, latest } from '../ui-components/latest/latest';

/** The models to choose from, by the type of the vehicle. */
export type VehicleModels = Record<'car' | 'bus', MasterDataItem[]>;

/** Asked for at once. */
export function vehicleModels(): Latest<void, VehicleModels> {
  const client = inject(VehicleManagerService);
  const models = latest(() =>
    forkJoin({
      car: client.fetchVehicleModelList(),
      bus: client.fetchVehicleBusModelList(),
    }).pipe(throwIfEmpty(() => 'The models are missing')),
  );
  models.ask();
  return models;
}
