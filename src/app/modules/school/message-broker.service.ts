import { Injectable } from '@angular/core';

import type { Id } from '../../entity';
import { RecordMessages } from '../../utils';

/** A student is found among the children of a parent. */
export type StudentIds = { userId: Id; studentId: Id };

/** Hands the student to edit from the list to the form, and the news of an addition back. */
@Injectable({ providedIn: 'root' })
export class MessageBrokerService extends RecordMessages<StudentIds> {
  readonly setEditStudent = this.give;
  readonly getEditStudent = this.take;
}
