/*
 * Signs a user in by mobile number, user name or email, on a page that also carries a block
 * fetched for the tenant. Each input event may switch the mode, tidy the number and refresh the
 * hints; submitting turns the form into credentials and sends them. The answer either begins a
 * session or, when it is 406, opens the dialog for a new password. The mode lives both in the form
 * and in a signal, which have to agree.
 */
import {
  ChangeDetectionStrategy,
  Component,
  computed,
  type ElementRef,
  ErrorHandler,
  inject,
  signal,
  viewChild,
} from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { ReactiveFormsModule } from '@angular/forms';
import { DomSanitizer } from '@angular/platform-browser';
import { defaultIfEmpty, switchMap, tap } from 'rxjs';

import { FormBuilderService } from '../../core/formbuilder/form-builder.service';
import type { Login, Tenant } from '../../entity';
import { ApplicationBackendService } from '../../modules/backend/services/application-backend.service';
import { FieldComponent } from '../../modules/ui-components/form-parts/field.component';
import { submission } from '../../modules/ui-components/form-parts/submission';
import { ActAsService, NotificationUtilService, TenantHelperService } from '../../utils';
import { ChangeOldPasswordComponent } from '../change-old-password/change-old-password.component';
import { SignInPageComponent } from '../sign-in-page/sign-in-page.component';
import { SignInButtonComponent } from '../sign-in-page/sign-in-button.component';
import { SessionStartService } from '../sign-in-page/session-start.service';
import {
  EMPTY_LOGIN,
  isMobileNumber,
  LOGIN_FORM,
  type LoginMode,
  looksLikeEmail,
} from './login-form';

@Component({
  selector: 'vk-login',
  imports: [
    ChangeOldPasswordComponent,
    FieldComponent,
    ReactiveFormsModule,
    SignInButtonComponent,
    SignInPageComponent,
  ],
  templateUrl: './login.component.html',
  styleUrl: './login.component.scss',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class LoginComponent {
  private readonly backend = inject(ApplicationBackendService);
  private readonly sanitizer = inject(DomSanitizer);
  private readonly session = inject(SessionStartService);
  private readonly toasts = inject(NotificationUtilService);
  private readonly errorHandler = inject(ErrorHandler);
  private readonly sending = submission();

  protected readonly modes: { value: LoginMode; text: string }[] = [
    { value: 'mobile', text: 'Mobile' },
    { value: 'username', text: 'UserName' },
    { value: 'email', text: 'Email' },
  ];

  protected readonly login = inject(FormBuilderService).build(LOGIN_FORM);
  private readonly password = viewChild.required<ElementRef<HTMLInputElement>>('password');
  protected readonly tenant = signal<Tenant | null>(null);
  protected readonly showLoginDiv = signal(false);
  /**
   * The mode as a signal, so that computed values can follow it. Resetting or patching the form
   * does not touch it, which is why startAnew and validate write both.
   */
  protected readonly loginUsing = signal<LoginMode>('mobile');
  protected readonly isMobile = computed(() => this.loginUsing() === 'mobile');
  protected readonly isMobileValid = signal(true);
  protected readonly isEmailValid = signal(true);
  protected readonly isSubmitting = this.sending.isSubmitting;
  /** The refused sign-in whose password has to be changed first. */
  protected readonly changePassword = signal<{ userId: string; resetUsing: LoginMode } | null>(
    null,
  );

  /** The tenant's own part of the page; null until it is known, empty when there is none. */
  protected readonly tenantBlock = signal<string | null>(null);
  protected readonly myTemplate = computed(() =>
    this.sanitizer.bypassSecurityTrustHtml(this.tenantBlock() ?? ''),
  );

  /**
   * The tenant is set before its block is requested, so the page can use it meanwhile. A request
   * that completes without a value still yields an empty string, which ends the null state of
   * tenantBlock.
   */
  constructor() {
    this.startAnew();
    inject(ActAsService).endAllSessions();
    inject(TenantHelperService)
      .getTenant()
      .pipe(
        tap(({ tenant }) => this.tenant.set(tenant)),
        switchMap(({ tenant }) =>
          this.backend.fetchTenantIndex(tenant.key).pipe(defaultIfEmpty('')),
        ),
        takeUntilDestroyed(),
      )
      .subscribe((block) => this.tenantBlock.set(block));
  }

  protected toggleLoginDiv(): void {
    if (this.isSubmitting()) return;
    if (this.showLoginDiv()) this.closeLoginDiv();
    else this.showLoginDiv.set(true);
  }

  protected closeLoginDiv(): void {
    this.showLoginDiv.set(false);
    // Not when it opens: a password manager may have filled it in before.
    this.startAnew();
  }

  /**
   * Whatever was typed belongs to the former mode, so the id and the password are emptied. The
   * country code stays as chosen.
   */
  protected changeLoginUsing(mode: LoginMode): void {
    this.loginUsing.set(mode);
    this.forgetChecks();
    this.login.patchValue({ userId: '', password: '' });
  }

  protected validate({ data, inputType }: InputEvent): void {
    const { userId } = this.login.controls;
    // What comes at once, not by a key, may be a name that the browser has kept.
    const isWhole = data?.length !== 1 && !/^(delete|history)/.test(inputType);
    // In mobile mode, a pasted "user7" switches to username, and a text with an @ to email.
    // Deleting and undoing carry no single character either, so isWhole rules them out by their
    // input type. The switch comes before the checks below, which then judge the text by its new
    // mode.
    if (this.isMobile() && isWhole && /[a-z]/i.test(userId.value)) {
      const mode = userId.value.includes('@') ? 'email' : 'username';
      this.login.patchValue({ loginUsing: mode });
      this.loginUsing.set(mode);
    }
    this.forgetChecks();
    if (this.isMobile()) {
      // People write numbers in groups. The box keeps what stands between them.
      const number = userId.value.replace(/[\s\p{Pd}\p{Cf}().]/gu, '');
      // "(98765) 432-10" becomes 9876543210 in the control. A plus sign survives, because
      // partCountryCode looks for it.
      userId.setValue(number, { emitModelToViewChange: false });
      // A single typed character never splits the number, so digits don't vanish from the box
      // while someone is typing. The check below reads the control afresh, after a possible split.
      if (data?.length !== 1) this.partCountryCode();
      this.isMobileValid.set(isMobileNumber(userId.value));
    }
    if (this.loginUsing() === 'email') this.isEmailValid.set(looksLikeEmail(userId.value));
  }

  /**
   * Only the form's own validity stops a sign-in; the hints about number and email are not asked.
   * With both fields invalid, the message is about the login ID.
   */
  protected loginUser(): void {
    if (this.login.invalid) {
      const { userId, password } = this.login.controls;
      if (userId.invalid) this.errorHandler.handleError('Please provide valid login ID');
      else if (password.invalid) this.errorHandler.handleError('Please provide a password');
      return;
    }

    // Id and mode are taken before sending, so the dialog later gets what was sent, whatever the
    // fields hold by then.
    const credentials = this.credentials();
    const resetUsing = this.loginUsing();
    this.sending.submit(this.backend.loginUser(credentials), (answer, isShown) => {
      if (!isShown) return;
      // 406 arrives here as an ordinary answer, not as an error. Any other answer is handed on to
      // begin the session.
      if (answer !== 406) return this.session.begin(answer);
      // The password was right, whatever the last answer said.
      this.toasts.settle();
      // There the user goes on when the dialog has closed. Its form is still locked.
      const password = this.password().nativeElement;
      // An element inside an inert form can't take the focus, so the lock has to go first.
      password.form!.inert = false;
      password.focus();
      this.changePassword.set({ userId: credentials.userId, resetUsing });
    });
  }

  protected onChangeClosed(): void {
    this.changePassword.set(null);
  }

  /** A number that comes at once may bring zeros, or the code that has a field of its own. */
  private partCountryCode(): void {
    // "+919876543210" gives code 91 and id 9876543210; "09876543210" gives the id alone.
    // "9198765432" stays whole, because cutting off 91 would leave only eight digits. Text that
    // doesn't match gives neither, and the form is left as it is.
    const [, code, userId] =
      /^(?:(?:\+|00)?(91|1|234))?0?(\d{10})$/.exec(this.login.getRawValue().userId) ?? [];
    // Without a code in the text, the spread adds nothing and the chosen one remains.
    if (userId) this.login.patchValue({ userId, ...(code && { code: `+${code}` }) });
  }

  private startAnew(): void {
    this.login.reset(EMPTY_LOGIN);
    this.loginUsing.set('mobile');
    this.forgetChecks();
  }

  private forgetChecks(): void {
    this.isMobileValid.set(true);
    this.isEmailValid.set(true);
  }

  /**
   * A mobile number goes out with its code, as in "+91-9876543210", and with an empty loginUsing.
   * The other modes send the id as typed and name themselves.
   */
  private credentials(): Login {
    const { code, userId, password } = this.login.getRawValue();
    const mode = this.loginUsing();
    return {
      userId: mode === 'mobile' ? `${code}-${userId}` : userId,
      password,
      loginUsing: mode === 'mobile' ? '' : mode,
      staySigned: true,
    };
  }
}
