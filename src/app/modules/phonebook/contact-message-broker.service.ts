import { Injectable } from '@angular/core';

import type { Id } from '../../entity';
import { RecordMessages } from '../../utils';

/** Hands the contact or the group to edit from its list to its form. */
@Injectable({ providedIn: 'root' })
export class ContactMessageBrokerService extends RecordMessages<{ contactId?: Id; groupId?: Id }> {
  readonly setContact = this.give;
  readonly getContact = this.take;
  readonly setGroup = this.give;
  readonly getGroup = this.take;
}
