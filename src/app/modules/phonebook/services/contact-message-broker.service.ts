/*
 * Passes a choice of contact or group through the give and take that it inherits, so both kinds
 * travel one channel and differ only in their types.
 */
import { Injectable } from '@angular/core';
import type { Observable } from 'rxjs';

import type { Id } from '../../../entity';
import { HandOver } from '../../../utils';

type Chosen = { contactId: Id } | { groupId: Id };

/** Hands the contact or the group to edit from its list to its form. */
@Injectable({ providedIn: 'root' })
export class ContactMessageBrokerService extends HandOver<Chosen> {
  setContact(contact: { contactId: Id }): void {
    this.give(contact);
  }

  getContact(): Observable<{ contactId: Id } | null> {
    // The cast picks one shape of Chosen without checking it at run time.
    return this.take() as Observable<{ contactId: Id } | null>;
  }

  setGroup(group: { groupId: Id }): void {
    this.give(group);
  }

  getGroup(): Observable<{ groupId: Id } | null> {
    return this.take() as Observable<{ groupId: Id } | null>;
  }
}
