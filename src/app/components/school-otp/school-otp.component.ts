import {
  afterNextRender,
  ChangeDetectionStrategy,
  Component,
  DestroyRef,
  ElementRef,
  ErrorHandler,
  inject,
  input,
  signal,
  viewChild,
} from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { ReactiveFormsModule } from '@angular/forms';
import { finalize } from 'rxjs';

import { type Form, FormBuilderService } from '../../core/formbuilder';
import type { TenantBootstrap } from '../../entity';
import { ApplicationBackendService } from '../../modules/backend/services';
import { FieldComponent } from '../../modules/ui-components';
import { ActAsService } from '../../utils';
import { SignInButtonComponent } from '../sign-in-page/sign-in-button.component';
import { SessionStartService } from '../sign-in-page/session-start.service';

const OTP_FORM: Form<{ otp: string }> = {
  name: 'otpSubmission',
  title: 'otpSubmission',
  save: null,
  reset: null,
  elements: [{ key: 'otp', type: 'text', active: true, required: true }],
};

/** Second step of the school sign-in: the one-time password that went to the parent's phone. */
@Component({
  selector: 'vk-school-otp',
  imports: [FieldComponent, ReactiveFormsModule, SignInButtonComponent],
  templateUrl: './school-otp.component.html',
  styleUrl: './school-otp.component.scss',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class SchoolOtpComponent {
  private readonly backend = inject(ApplicationBackendService);
  private readonly session = inject(SessionStartService);
  private readonly errorHandler = inject(ErrorHandler);
  private readonly destroyRef = inject(DestroyRef);

  readonly mobile = input.required<string>();
  readonly tenant = input.required<TenantBootstrap>();

  protected readonly otpSubmission = toSignal(
    inject(FormBuilderService).getReactiveForm(OTP_FORM),
    { requireSync: true },
  )();
  protected readonly isSubmitting = signal(false);

  private readonly field = viewChild.required<ElementRef<HTMLElement>>('otp');

  constructor() {
    // The form that had the focus is gone.
    afterNextRender(() => this.field().nativeElement.focus());
    inject(ActAsService).endAllSessions();
  }

  protected submitOtp(): void {
    if (this.isSubmitting()) return;
    const otp = this.otpSubmission.value.otp;
    if (!otp) {
      this.errorHandler.handleError('Please provide valid otp');
      return;
    }

    this.isSubmitting.set(true);
    this.backend
      .verifyOtp({ mobile: this.mobile(), otp })
      .pipe(finalize(() => this.isSubmitting.set(false)))
      .subscribe({
        next: (answer) => {
          if (answer !== 406 && !this.destroyRef.destroyed) this.session.begin(answer);
        },
        error: (error) => this.errorHandler.handleError(error),
      });
  }

  protected brandImage(): string {
    return `assets/tenant/${encodeURIComponent(this.tenant().tenant.key)}/images/image.png`;
  }
}
