import { Injectable } from '@angular/core';

import type { Id } from '../../entity';
import { RecordMessages } from '../../utils';

/** Hands the driver to edit from the list to the form, and the news of an addition back. */
@Injectable({ providedIn: 'root' })
export class DriverMessageBrokerService extends RecordMessages<Id> {
  readonly setEditDriver = this.give;
  readonly getEditDriver = this.take;
}
