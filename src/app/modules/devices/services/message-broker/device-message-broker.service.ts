import { Injectable } from '@angular/core';
import type { Observable } from 'rxjs';

import type { DeviceRecord } from '../../../../entity';
import { HandOver } from '../../../../utils';

/** Hands the device to edit from the list to the form, and the news of a change back. */
@Injectable({ providedIn: 'root' })
export class DeviceMessageBrokerService extends HandOver<Pick<DeviceRecord, 'deviceId'>> {
  setEditDevice(device: Pick<DeviceRecord, 'deviceId'>): void {
    this.give(device);
  }

  getEditDevice(): Observable<Pick<DeviceRecord, 'deviceId'> | null> {
    return this.take();
  }

  edited(): void {
    this.tellOfChange();
  }

  getEditStatus(): Observable<true> {
    return this.changed;
  }
}
