import { Injectable } from '@angular/core';

import type { DeviceRecord } from '../../entity';
import { RecordMessages } from '../../utils';

/** Hands the device to edit from the list to the form, and the news of a change back. */
@Injectable({ providedIn: 'root' })
export class DeviceMessageBrokerService extends RecordMessages<Pick<DeviceRecord, 'deviceId'>> {
  readonly setEditDevice = this.give;
  readonly getEditDevice = this.take;
  readonly added = this.tellOfAddition;
  readonly edited = this.tellOfChange;
  readonly getEditStatus = this.changed;
}
