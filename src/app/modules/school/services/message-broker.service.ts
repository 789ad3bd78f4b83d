import { Injectable } from '@angular/core';
import type { Observable } from 'rxjs';

import type { Student } from '../../../entity';
import { HandOver } from '../../../utils';

/** Hands the student to edit from the list to the form, and the news of a change back. */
@Injectable({ providedIn: 'root' })
export class MessageBrokerService extends HandOver<{ student: Student }> {
  setEditStudent(chosen: { student: Student }): void {
    this.give(chosen);
  }

  getEditStudent(): Observable<{ student: Student } | null> {
    return this.take();
  }

  edited(): void {
    this.tellOfChange();
  }

  getEditStatus(): Observable<true> {
    return this.changed;
  }
}
