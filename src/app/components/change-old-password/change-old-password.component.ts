/*
 * A form in a dialog that swaps a known password for a new one. The user id and the way the user
 * signs in come from the parent as inputs; the three passwords come from the form. The form is
 * built with the component, and its id is filled in once the inputs can be read. A request that
 * succeeds shows a message, then tells the parent of the change and asks it to close; the
 * component does not remove itself.
 */
import {
  ChangeDetectionStrategy,
  Component,
  inject,
  input,
  type OnInit,
  output,
} from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { ReactiveFormsModule } from '@angular/forms';

import type { Form } from '../../core/formbuilder';
import { FormBuilderService } from '../../core/formbuilder/form-builder.service';
import { PASSWORD } from '../../core/formbuilder/patterns';
import { UserManagementValidator } from '../../core/formbuilder/user-management-validator';
import type { PasswordReset } from '../../entity';
import { ApplicationBackendService } from '../../modules/backend/services/application-backend.service';
import { BusyButtonComponent } from '../../modules/ui-components/form-parts/busy-button.component';
import { FieldComponent } from '../../modules/ui-components/form-parts/field.component';
import { submission } from '../../modules/ui-components/form-parts/submission';
import { ModalComponent } from '../../modules/ui-components/modal/modal.component';
import { NotificationUtilService } from '../../utils';

/**
 * The pattern holds for the new password alone. The old one just has to be there, so one that
 * breaks the pattern can still be replaced.
 */
const chpass: Form<Omit<PasswordReset, 'resetUsing'>> = {
  elements: [
    { key: 'userId', active: true, required: true },
    { key: 'oldPassword', active: true, required: true },
    { key: 'password', active: true, required: true, regex: PASSWORD },
    { key: 'confirmPassword', active: true, required: true },
  ],
};

/** Asks a user whose password has run out for a new one. The user then signs in with it. */
@Component({
  selector: 'vk-change-old-password',
  imports: [BusyButtonComponent, FieldComponent, ModalComponent, ReactiveFormsModule],
  templateUrl: './change-old-password.component.html',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ChangeOldPasswordComponent implements OnInit {
  private readonly backend = inject(ApplicationBackendService);
  private readonly toasts = inject(NotificationUtilService);
  private readonly sending = submission();

  /** The user id as the refused sign-in sent it. */
  readonly userId = input.required<string>();
  readonly resetUsing = input.required<PasswordReset['resetUsing']>();
  readonly changed = output<void>();
  readonly onClose = output<void>();

  protected readonly form = inject(FormBuilderService).build(chpass);
  protected readonly isSubmitting = this.sending.isSubmitting;

  /**
   * A control is checked again when its own value changes, not when a sibling's does. Without this
   * subscription, the verdict on confirmPassword would outlive the password it was reached with.
   */
  constructor() {
    const { password, confirmPassword } = this.form.controls;
    confirmPassword.setValidators(UserManagementValidator);
    password.valueChanges
      .pipe(takeUntilDestroyed())
      .subscribe(() => confirmPassword.updateValueAndValidity());
  }

  /**
   * Required inputs can't be read in the constructor yet. A disabled control doesn't count towards
   * the validity of the form, and the user can't edit it.
   */
  ngOnInit(): void {
    this.form.controls.userId.reset({ value: this.userId(), disabled: true });
  }

  protected changePassword(): void {
    if (this.form.invalid) return;
    const { password, confirmPassword, oldPassword } = this.form.getRawValue();
    const request = this.backend.changePassword({
      userId: this.userId(),
      password,
      confirmPassword,
      oldPassword,
      resetUsing: this.resetUsing(),
    });
    // The message appears even when isShown is false, but the outputs stay silent then. Outputs
    // emit synchronously, so the parent has dealt with changed before it hears onClose.
    this.sending.submit(request, (_, isShown) => {
      this.toasts.uiSuccess({ summary: 'Success', detail: 'Password changed successfully' });
      if (!isShown) return;
      this.changed.emit();
      this.closeModal();
    });
  }

  protected closeModal(): void {
    this.onClose.emit();
  }
}
