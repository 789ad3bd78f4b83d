import { Injectable } from '@angular/core';
import type { Observable } from 'rxjs';

import type { VehicleRecord } from '../../../../entity';
import { HandOver } from '../../../../utils';

/** Hands the vehicle whose location is to be shared to the share form. */
@Injectable({ providedIn: 'root' })
export class SharingMessageService extends HandOver<VehicleRecord> {
  setVehicle(vehicle: VehicleRecord): void {
    this.give(vehicle);
  }

  getVehicle(): Observable<VehicleRecord | null> {
    return this.take();
  }
}
