import { ChangeDetectionStrategy, Component, ErrorHandler, inject, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { ReactiveFormsModule } from '@angular/forms';

import { type Form, FormBuilderService } from '../../core/formbuilder';
import type { TenantBootstrap } from '../../entity';
import { ApplicationBackendService } from '../../modules/backend/services';
import { FieldComponent, submission } from '../../modules/ui-components';
import { ActAsService, NotificationUtilService, TenantHelperService } from '../../utils';
import { SchoolOtpComponent } from '../school-otp/school-otp.component';
import { SignInButtonComponent } from '../sign-in-page/sign-in-button.component';
import { SignInPageComponent } from '../sign-in-page/sign-in-page.component';

const STUDENT_FORM: Form<{ selectedSchoolName: string; admissionId: string }> = {
  elements: [
    { key: 'selectedSchoolName', active: true, required: true },
    { key: 'admissionId', active: true, required: true },
  ],
};

/** Where parents sign in: first the child's school and number, then the one-time password. */
@Component({
  selector: 'vk-school-login',
  imports: [
    FieldComponent,
    ReactiveFormsModule,
    SchoolOtpComponent,
    SignInButtonComponent,
    SignInPageComponent,
  ],
  templateUrl: './school-login.component.html',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class SchoolLoginComponent {
  private readonly backend = inject(ApplicationBackendService);
  private readonly toasts = inject(NotificationUtilService);
  private readonly errorHandler = inject(ErrorHandler);
  private readonly sending = submission();

  protected readonly login = inject(FormBuilderService).build(STUDENT_FORM);
  protected readonly tenant = signal<TenantBootstrap | null>(null);
  protected readonly showLoginDiv = signal(false);
  protected readonly isSubmitting = this.sending.isSubmitting;
  /** The number that the one-time password went to; empty until the child is found. */
  protected readonly mobile = signal('');

  constructor() {
    inject(ActAsService).endAllSessions();
    inject(TenantHelperService)
      .getTenant()
      .pipe(takeUntilDestroyed())
      .subscribe((tenant) => this.tenant.set(tenant));
  }

  protected toggleLoginDiv(): void {
    if (this.isSubmitting()) return;
    if (this.showLoginDiv()) this.closeLoginDiv();
    else this.showLoginDiv.set(true);
  }

  protected closeLoginDiv(): void {
    this.showLoginDiv.set(false);
    // Not when it opens: the browser may have filled it in before.
    this.login.reset();
  }

  protected loginUser(): void {
    const { selectedSchoolName, admissionId } = this.login.getRawValue();
    if (!selectedSchoolName || !admissionId) {
      this.errorHandler.handleError(
        selectedSchoolName ? 'Please provide  Admission Id' : 'Please Select  School Name',
      );
      return;
    }

    const request = this.backend.loginUserForSchool({
      schoolId: selectedSchoolName,
      admissionNumber: admissionId,
      staySigned: true,
    });
    this.sending.submit(request, (answer) => {
      if (answer === 406) return;
      if (!answer.mobile) return this.toasts.uiError({ summary: 'invalid Admission Id' });
      this.toasts.settle();
      this.mobile.set(answer.mobile);
    });
  }
}
