/*
 * Builds the form for a new user and sends the registration after a confirmation. The password
 * fields start disabled and are enabled only if the first role list holds REGISTER_WITH_PASSWORD;
 * `hasPassword` records this and later picks one of two requests. `saveUser()` opens the dialog,
 * which gets `register()` as its work. That takes the chosen company, builds the user from the
 * form and passes the request through `messages.adding()` to the flap.
 */
import { ChangeDetectionStrategy, Component, computed, inject, signal } from '@angular/core';
import { takeUntilDestroyed, toSignal } from '@angular/core/rxjs-interop';
import { ReactiveFormsModule } from '@angular/forms';
import { type Observable, first, switchMap } from 'rxjs';

import { FormBuilderService, UserManagementValidator } from '../../../core/formbuilder';
import { NotificationUtilService, UserService } from '../../../utils';
import { UserManagementService } from '../../backend/services';
import { companyChoice } from '../../common';
import {
  BusyButtonComponent,
  ConfirmDialogService,
  FieldComponent,
  LoadStateComponent,
  ModalComponent,
  PhoneFieldComponent,
  RecordSelectComponent,
  flapForm,
  latest,
  splitPhone,
} from '../../ui-components';
import { UserManangementMessagesService } from '../user-manangement-messages.service';
import { ADD_USER_FORM, registrationOf } from './add-user-form';

/** Registers a user below the signed-in one; with a first password where the role list allows it. */
@Component({
  selector: 'vk-add-user',
  imports: [
    BusyButtonComponent,
    FieldComponent,
    LoadStateComponent,
    ModalComponent,
    PhoneFieldComponent,
    RecordSelectComponent,
    ReactiveFormsModule,
  ],
  templateUrl: './add-user.component.html',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class AddUserComponent {
  private readonly client = inject(UserManagementService);
  private readonly messages = inject(UserManangementMessagesService);
  private readonly toasts = inject(NotificationUtilService);
  private readonly dialogs = inject(ConfirmDialogService);
  private readonly flap = flapForm();

  protected readonly addUserForm = inject(FormBuilderService).build(ADD_USER_FORM);
  protected readonly groups = latest(() => this.client.fetchSubGroups());
  protected readonly company = companyChoice(
    this.addUserForm.controls.companyId,
    this.addUserForm.controls.companyName,
  );
  protected readonly isLoading = computed(
    () => this.groups.state() === 'loading' && this.company.companies.state() === 'loading',
  );
  protected readonly isSubmitting = this.flap.isSubmitting;
  protected readonly showPolicy = signal(false);
  protected readonly hasPassword = signal(false);
  /**
   * Makes a signal of the form's events, so that computed values can follow the state of its
   * controls.
   */
  private readonly lastChange = toSignal(this.addUserForm.events);
  protected readonly isPasswordWeak = computed(() => {
    // Read for the dependency alone: `hasError()` is no signal, and without this line the first
    // result would stay for good.
    this.lastChange();
    return this.addUserForm.controls.password.hasError('pattern');
  });

  constructor() {
    const { password, confirmPassword } = this.addUserForm.controls;
    // What is switched off is neither checked nor sent.
    [password, confirmPassword].forEach((control) => control.disable());
    // This replaces the control's validators and takes effect at its next check, which `enable()`
    // or a change of the password brings.
    confirmPassword.setValidators(UserManagementValidator);
    // Angular checks a changed control and its parents, not its siblings. Without this, a
    // confirmation typed earlier would keep its old result after an edit of the password.
    password.valueChanges
      .pipe(takeUntilDestroyed())
      .subscribe(() => confirmPassword.updateValueAndValidity());
    // The first list decides; a later one would change a form that is being filled in.
    inject(UserService)
      .isAuthenticated.pipe(
        first((roles) => roles !== null, null),
        takeUntilDestroyed(),
      )
      .subscribe((roles) => {
        // The roles are null if the stream ends without a list, by the default given to `first()`.
        // The password fields then stay off.
        if (!roles?.includes('REGISTER_WITH_PASSWORD')) return;
        this.hasPassword.set(true);
        password.enable();
        confirmPassword.enable();
      });
    this.groups.ask();
  }

  /** Most users sign in with their mobile number. */
  protected setUserName({ target }: Event): void {
    // The country code is chosen beside it.
    if (!(target instanceof HTMLInputElement)) return;
    // Reads the number from the control, not from the event, so the control must hold the new one
    // by then. A user name typed by hand is overwritten.
    const { mobile, userName } = this.addUserForm.controls;
    userName.setValue(splitPhone(mobile.value).digits);
  }

  protected saveUser(): void {
    if (this.addUserForm.invalid) return;
    this.dialogs.confirm({
      content: `You want to add ${this.addUserForm.value.firstName} to system`,
      cancel: 'cancel',
      style: 'warning',
      run: () => this.register(),
    });
  }

  private register(): Observable<never> {
    const request = this.company.chosen().pipe(
      switchMap((company) => {
        // The form is read when the company arrives, not when `register()` is called. Should
        // another company follow, `switchMap` drops the request under way.
        const user = registrationOf(this.addUserForm, company);
        // The flag and the two controls are switched on together, so `addUser()` gets a user with
        // passwords and the other call one without.
        return this.hasPassword()
          ? this.client.addUser(user)
          : this.client.addUserWithoutPassword(user);
      }),
    );
    return this.flap.submit(this.messages.adding(request), () =>
      this.toasts.uiSuccess({ summary: 'Success', detail: 'User added successfully' }),
    );
  }
}
