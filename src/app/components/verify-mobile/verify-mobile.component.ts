import {
  ChangeDetectionStrategy,
  Component,
  DestroyRef,
  ErrorHandler,
  inject,
  signal,
} from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { ReactiveFormsModule } from '@angular/forms';
import { Router, RouterLink } from '@angular/router';
import { finalize } from 'rxjs';

import { type Form, FormBuilderService } from '../../core/formbuilder';
import type { MobileOtp } from '../../entity';
import { ApplicationBackendService } from '../../modules/backend/services';
import {
  BusyButtonComponent,
  FieldComponent,
  PhoneFieldComponent,
} from '../../modules/ui-components';
import { NotificationUtilService, TenantHelperService } from '../../utils';

const OTP_FORM: Form<MobileOtp> = {
  name: 'otpForm',
  title: '',
  save: null,
  reset: null,
  elements: [
    { key: 'otp', type: 'text', active: true, required: true },
    { key: 'mobile', type: 'text', active: true, required: true },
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
  private readonly destroyRef = inject(DestroyRef);

  protected readonly tenant = toSignal(inject(TenantHelperService).getTenant());
  protected readonly otpForm = toSignal(inject(FormBuilderService).getReactiveForm(OTP_FORM), {
    requireSync: true,
  })();
  protected readonly isSubmitting = signal(false);

  protected verifyMobile(): void {
    if (this.isSubmitting()) return;
    const { mobile, otp } = this.otpForm.value;
    if (!mobile || !otp) {
      this.errorHandler.handleError(
        mobile ? 'Please enter One Time Passcode' : 'Please enter valid mobile number',
      );
      return;
    }

    this.isSubmitting.set(true);
    this.backend
      .verifyOTP({ mobile, otp })
      .pipe(finalize(() => this.isSubmitting.set(false)))
      .subscribe({
        next: () => {
          this.toasts.uiSuccess({ summary: 'Success', detail: 'Mobile Number Verified' });
          if (!this.destroyRef.destroyed) this.router.navigateByUrl('/identity/login');
        },
        error: (error) => this.errorHandler.handleError(error),
      });
  }
}
