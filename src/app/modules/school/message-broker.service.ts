import { Injectable } from '@angular/core';

import type { Student } from '../../entity';
import { RecordMessages } from '../../utils';

/** Hands the student to edit from the list to the form, and the news of a change back. */
@Injectable({ providedIn: 'root' })
export class MessageBrokerService extends RecordMessages<{ student: Student }> {
  readonly setEditStudent = this.give;
  readonly getEditStudent = this.take;
  readonly added = this.tellOfAddition;
  readonly edited = this.tellOfChange;
  readonly getEditStatus = this.changed;
}
