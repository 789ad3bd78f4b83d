import { Injectable } from '@angular/core';
import { Subject } from 'rxjs';

import { RecordMessages } from '../../utils';

/** Tells the vehicle list that a vehicle was added, changed or removed. */
@Injectable({ providedIn: 'root' })
export class VehicleMessageBrokerService extends RecordMessages<never> {
  private readonly reloads = new Subject<void>();

  readonly getReloadVehicleList = () => this.reloads.asObservable();
  readonly reloadVehicleList = () => this.reloads.next();
}
