import { Injectable } from '@angular/core';
import type { Observable } from 'rxjs';

import type { Driver } from '../../../../entity';
import { HandOver } from '../../../../utils';

/** Hands the driver to edit from the list to the form, and the news of a change back. */
@Injectable({ providedIn: 'root' })
export class DriverMessageBrokerService extends HandOver<Pick<Driver, 'driverId'>> {
  setEditDriver(driver: Pick<Driver, 'driverId'>): void {
    this.give(driver);
  }

  getEditDriver(): Observable<Pick<Driver, 'driverId'> | null> {
    return this.take();
  }

  edited(): void {
    this.tellOfChange();
  }

  getEditStatus(): Observable<true> {
    return this.changed;
  }
}
