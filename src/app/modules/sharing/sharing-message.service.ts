import { Injectable } from '@angular/core';

import type { Id } from '../../entity';
import { RecordMessages } from '../../utils';

/** Hands the vehicle whose location is to be shared to the share form. */
@Injectable({ providedIn: 'root' })
export class SharingMessageService extends RecordMessages<Id> {
  readonly setVehicle = this.give;
  readonly getVehicle = this.take;
}
