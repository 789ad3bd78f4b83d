import { ChangeDetectionStrategy, Component, ErrorHandler, inject } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { ReactiveFormsModule } from '@angular/forms';
import { RouterLink } from '@angular/router';

import { type Form, FormBuilderService } from '../../core/formbuilder';
import type { Email } from '../../entity';
import { ApplicationBackendService } from '../../modules/backend/services';
import { BusyButtonComponent, FieldComponent, submission } from '../../modules/ui-components';
import { NotificationUtilService, TenantHelperService } from '../../utils';

const EMAIL_FORM: Form<Email> = {
  elements: [{ key: 'emailId', active: true, required: true }],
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
  private readonly sending = submission();

  protected readonly tenant = toSignal(inject(TenantHelperService).getTenant());
  protected readonly sendotponemail = inject(FormBuilderService).build(EMAIL_FORM);
  protected readonly isSubmitting = this.sending.isSubmitting;

  protected sendOTPOnEmail(): void {
    const { emailId } = this.sendotponemail.value;
    if (!emailId) {
      this.errorHandler.handleError('Please provide valid details');
      return;
    }

    this.sending.submit(this.backend.sendOTPOnEmail({ emailId }), () =>
      this.toasts.uiSuccess({ summary: 'Success', detail: 'OTP Send On Email' }),
    );
  }
}
