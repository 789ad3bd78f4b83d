import { Injectable } from '@angular/core';
import type { Observable } from 'rxjs';

import { HandOver } from '../../../../utils';

/** Tells the vehicle list that a vehicle was added. */
@Injectable({ providedIn: 'root' })
export class VehicleMessageBrokerService extends HandOver<never> {
  getReloadVehicleList(): Observable<true> {
    return this.changed;
  }

  reloadVehicleList(): void {
    this.tellOfChange();
  }
}
