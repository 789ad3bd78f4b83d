import { Injectable } from '@angular/core';

import type { Id } from '../../entity';
import { RecordMessages } from '../../utils';

/** Hands the device to edit from the list to the form, and the news of an addition back. */
@Injectable({ providedIn: 'root' })
export class DeviceMessageBrokerService extends RecordMessages<Id> {
  readonly setEditDevice = this.give;
  readonly getEditDevice = this.take;
}
