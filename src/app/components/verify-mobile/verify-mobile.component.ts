import { ChangeDetectionStrategy, Component, ErrorHandler, inject } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { ReactiveFormsModule } from '@angular/forms';
import { Router, RouterLink } from '@angular/router';

import { type Form, FormBuilderService } from '../../core/formbuilder';
import type { MobileOtp } from '../../entity';
import { ApplicationBackendService } from '../../modules/backend/services';
import {
  BusyButtonComponent,
  FieldComponent,
  PhoneFieldComponent,
  submission,
} from '../../modules/ui-components';
import { NotificationUtilService, TenantHelperService } from '../../utils';

const OTP_FORM: Form<MobileOtp> = {
  elements: [
    { key: 'otp', type: 'number', active: true, required: true },
    { key: 'mobile', active: true, required: true },
  ],
};

/** Confirms a mobile number with a one-time password that the user already has. */
@Component({
  selector: 'vk-verify-mobile',
  imports: [
    BusyButtonComponent,
    FieldComponent,
    PhoneFieldComponent,
    ReactiveFormsModule,
    RouterLink,
  ],
  templateUrl: './verify-mobile.component.html',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class VerifyMobileComponent {
  private readonly backend = inject(ApplicationBackendService);
  private readonly toasts = inject(NotificationUtilService);
  private readonly errorHandler = inject(ErrorHandler);
  private readonly router = inject(Router);
  private readonly sending = submission();

  protected readonly tenant = toSignal(inject(TenantHelperService).getTenant());
  protected readonly otpForm = inject(FormBuilderService).build(OTP_FORM);
  protected readonly isSubmitting = this.sending.isSubmitting;

  protected verifyMobile(): void {
    const { mobile, otp } = this.otpForm.value;
    if (!mobile || !otp) {
      this.errorHandler.handleError(
        mobile ? 'Please enter One Time Passcode' : 'Please enter valid mobile number',
      );
      return;
    }

    this.sending.submit(this.backend.verifyOTP({ mobile, otp }), (_, isShown) => {
      this.toasts.uiSuccess({ summary: 'Success', detail: 'Mobile Number Verified' });
      if (isShown) this.router.navigateByUrl('/identity/login');
    });
  }
}
