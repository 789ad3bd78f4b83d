import { Injectable } from '@angular/core';
import type { Observable } from 'rxjs';

import type { Id } from '../../../entity';
import { HandOver } from '../../../utils';

/** Hands the user to edit from the list to the tariff form, and the news of a change back. */
@Injectable({ providedIn: 'root' })
export class UserManangementMessagesService extends HandOver<Id> {
  setEditUser(userId: Id): void {
    this.give(userId);
  }

  getEditUser(): Observable<Id | null> {
    return this.take();
  }

  setUserEdited(): void {
    this.tellOfChange();
  }

  getUserEdited(): Observable<true> {
    return this.changed;
  }
}
