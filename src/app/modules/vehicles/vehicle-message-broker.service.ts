import { Injectable } from '@angular/core';

import { RecordMessages } from '../../utils';

/** Tells the vehicle list that a vehicle was added, changed or removed. */
@Injectable({ providedIn: 'root' })
export class VehicleMessageBrokerService extends RecordMessages<never> {
  readonly getReloadVehicleList = this.changed;
  readonly reloadVehicleList = this.tellOfChange;
}
