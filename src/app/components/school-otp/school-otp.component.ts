import {
  afterNextRender,
  ChangeDetectionStrategy,
  Component,
  type ElementRef,
  ErrorHandler,
  inject,
  input,
  viewChild,
} from '@angular/core';
import { ReactiveFormsModule } from '@angular/forms';

import { type Form, FormBuilderService } from '../../core/formbuilder';
import type { TenantBootstrap } from '../../entity';
import { ApplicationBackendService } from '../../modules/backend/services';
import { FieldComponent, submission } from '../../modules/ui-components';
import { tenantFile } from '../../utils';
import { SignInButtonComponent } from '../sign-in-page/sign-in-button.component';
import { SessionStartService } from '../sign-in-page/session-start.service';

const OTP_FORM: Form<{ otp: string }> = {
  elements: [{ key: 'otp', type: 'number', active: true, required: true }],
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
  private readonly sending = submission();

  readonly mobile = input.required<string>();
  readonly tenant = input.required<TenantBootstrap>();

  protected readonly otpSubmission = inject(FormBuilderService).build(OTP_FORM);
  protected readonly isSubmitting = this.sending.isSubmitting;

  private readonly field = viewChild.required<ElementRef<HTMLElement>>('otp');

  constructor() {
    // The form that had the focus is gone.
    afterNextRender(() => this.field().nativeElement.focus());
  }

  protected submitOtp(): void {
    const otp = this.otpSubmission.value.otp;
    if (!otp) {
      this.errorHandler.handleError('Please provide valid otp');
      return;
    }

    const request = this.backend.verifyOtp({ mobile: this.mobile(), otp });
    this.sending.submit(request, (answer, isShown) => {
      if (answer !== 406 && isShown) this.session.begin(answer);
    });
  }

  protected brandImage(): string {
    return tenantFile(this.tenant().tenant, 'images/image.png');
  }
}
