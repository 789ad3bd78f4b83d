/*
 * Loads one user's tariff into a form and sends the changed one. The id comes from
 * `messages.getEditUser()`, where the user list has left it, and `user` asks for the record with
 * it. `updateUser()` builds its request from the form's value and the record's `userId`, and hands
 * it to `sending` with a callback that shows the toast.
 */
import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { ReactiveFormsModule } from '@angular/forms';

import { type Form, FormBuilderService } from '../../../core/formbuilder';
import type { Id, NumberText } from '../../../entity';
import { NotificationUtilService, nameOf } from '../../../utils';
import { UserManagementService } from '../../backend/services';
import {
  BusyButtonComponent,
  FieldComponent,
  FixedFieldComponent,
  NoRecordComponent,
  storedRecord,
  submission,
} from '../../ui-components';

import { UserManangementMessagesService } from '../user-manangement-messages.service';

/**
 * Takes digits with or without a point at the end, or decimals that may lack the leading digit:
 * "12", "12." and ".5" pass, "." and "-1" don't. `Number()` can read whatever passes.
 */
const UPDATE_USER_FORM: Form<{ tarrif: NumberText | null }> = {
  elements: [
    {
      key: 'tarrif',
      type: 'number',
      active: true,
      required: true,
      regex: /^(\d+\.?|\d*\.\d+)$/,
    },
  ],
};

/** Changes what a user pays for each device. */
@Component({
  selector: 'vk-update-user',
  imports: [
    BusyButtonComponent,
    FieldComponent,
    FixedFieldComponent,
    NoRecordComponent,
    ReactiveFormsModule,
  ],
  templateUrl: './update-user.component.html',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class UpdateUserComponent {
  private readonly client = inject(UserManagementService);
  private readonly messages = inject(UserManangementMessagesService);
  private readonly toasts = inject(NotificationUtilService);
  private readonly sending = submission();

  protected readonly nameOf = nameOf;
  protected readonly userForm = inject(FormBuilderService).build(UPDATE_USER_FORM);
  protected readonly user = storedRecord({
    form: this.userForm,
    read: (userId: Id) => this.client.getOneUser(userId),
    // The form spells the key `tarrif`, the record `tariff`. `updateUser()` translates it back.
    values: ({ tariff }) => ({ tarrif: tariff ?? null }),
  });
  protected readonly isSubmitting = this.sending.isSubmitting;

  constructor() {
    this.messages.getEditUser().subscribe((userId) => this.user.ask(userId));
  }

  protected updateUser(): void {
    if (this.userForm.invalid) return;
    const request = this.user.change('user', ({ tarrif }, { userId }) => {
      // Rounds to two decimals: "3.14159" is sent as 3.14. `toFixed()` returns a text, hence the
      // outer `Number()`.
      const tariff = Number(Number(tarrif).toFixed(2));
      return this.client.updateOneUser({ tariff, userId });
    });
    this.sending.submit(request, () => {
      this.toasts.uiSuccess({ summary: 'Success', detail: 'Updated successfully' });
    });
  }
}
