import { ChangeDetectionStrategy, Component, ErrorHandler, inject, signal } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { ReactiveFormsModule } from '@angular/forms';
import { RouterLink } from '@angular/router';
import { finalize } from 'rxjs';

import { type Form, FormBuilderService } from '../../core/formbuilder';
import type { Email } from '../../entity';
import { ApplicationBackendService } from '../../modules/backend/services';
import { BusyButtonComponent, FieldComponent } from '../../modules/ui-components';
import { NotificationUtilService, TenantHelperService } from '../../utils';

const EMAIL_FORM: Form<Email> = {
  name: 'sendotponemail',
  title: '',
  save: null,
  reset: null,
  elements: [{ key: 'emailId', type: 'text', active: true, required: true }],
};

/** Sends a one-time password to the e-mail address of somebody who forgot his password. */
@Component({
  selector: 'vk-sendotponemail',
  imports: [BusyButtonComponent, FieldComponent, ReactiveFormsModule, RouterLink],
  templateUrl: './send-otp-on-email.component.html',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class SendOTPOnEmailComponent {
  private readonly backend = inject(ApplicationBackendService);
  private readonly toasts = inject(NotificationUtilService);
  private readonly errorHandler = inject(ErrorHandler);

  protected readonly tenant = toSignal(inject(TenantHelperService).getTenant());
  protected readonly sendotponemail = toSignal(
    inject(FormBuilderService).getReactiveForm(EMAIL_FORM),
    { requireSync: true },
  )();
  protected readonly isSubmitting = signal(false);

  protected sendOTPOnEmail(): void {
    if (this.isSubmitting()) return;
    const { emailId } = this.sendotponemail.value;
    if (!emailId) {
      this.errorHandler.handleError('Please provide valid details');
      return;
    }

    this.isSubmitting.set(true);
    this.backend
      .sendOTPOnEmail({ emailId })
      .pipe(finalize(() => this.isSubmitting.set(false)))
      .subscribe({
        next: () => this.toasts.uiSuccess({ summary: 'Success', detail: 'OTP Send On Email' }),
        error: (error) => this.errorHandler.handleError(error),
      });
  }
}
