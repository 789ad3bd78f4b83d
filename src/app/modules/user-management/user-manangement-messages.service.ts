import { Injectable } from '@angular/core';

import type { Id } from '../../entity';
import { RecordMessages } from '../../utils';

/** Hands the user to edit from the list to the tariff form, and the news of an addition back. */
@Injectable({ providedIn: 'root' })
export class UserManangementMessagesService extends RecordMessages<Id> {
  readonly setEditUser = this.give;
  readonly getEditUser = this.take;
}
