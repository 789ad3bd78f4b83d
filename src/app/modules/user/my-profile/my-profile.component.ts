/*
 * Shows the signed-in user's profile and saves name, picture and password through two separate
 * forms. `user` loads the stored profile and fills `myprofile`; a chosen picture waits in that
 * form until `onSubmit()` sends it with the name. Then the profile is fetched again, given to
 * `UserProfileService`, and the host may be told to close the view. Both forms send through the
 * one `sending` and so share `isSubmitting`.
 */
import {
  ChangeDetectionStrategy,
  Component,
  ErrorHandler,
  computed,
  inject,
  linkedSignal,
  output,
} from '@angular/core';
import { ReactiveFormsModule } from '@angular/forms';

import { type Form, FormBuilderService, PASSWORD } from '../../../core/formbuilder';
import type { ProfileImage } from '../../../entity';
import { NotificationUtilService, UserProfileService, UserService } from '../../../utils';
import { ApplicationBackendService, UserProfileManagerService } from '../../backend/services';
import {
  BusyButtonComponent,
  FieldComponent,
  FixedFieldComponent,
  LoadStateComponent,
  ShowAuthedDirective,
  storedRecord,
  submission,
} from '../../ui-components';
import { ProfileImageComponent } from '../profile-image/profile-image.component';

const MY_PROFILE: Form<{ firstname: string; image: string }> = {
  elements: [
    { key: 'firstname', active: true, required: true, regex: /^.{1,25}$/ },
    { key: 'image', active: true, required: false },
  ],
};

const UPDATE_PASSWORD: Form<{ newPassword: string; confirmPassword: string }> = {
  elements: [
    { key: 'newPassword', active: true, required: true, regex: PASSWORD },
    { key: 'confirmPassword', active: true, required: true, regex: PASSWORD },
  ],
};

const NAME_HINT =
  'Please enter your name. You can not enter more than 25 characters for your name, if your ' +
  'want to enter a longer name you can use initials e.g. A. B. Rao';

/** The signed-in user's own name, picture and password. */
@Component({
  selector: 'vk-my-profile',
  imports: [
    BusyButtonComponent,
    FieldComponent,
    FixedFieldComponent,
    LoadStateComponent,
    ProfileImageComponent,
    ReactiveFormsModule,
    ShowAuthedDirective,
  ],
  templateUrl: './my-profile.component.html',
  styleUrl: './my-profile.component.scss',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class MyProfileComponent {
  private readonly client = inject(UserProfileManagerService);
  private readonly backend = inject(ApplicationBackendService);
  private readonly profiles = inject(UserProfileService);
  private readonly toasts = inject(NotificationUtilService);
  private readonly errorHandler = inject(ErrorHandler);
  private readonly sending = submission();
  private readonly forms = inject(FormBuilderService);

  readonly closeProfile = output<void>();

  private readonly roles = inject(UserService).getRoles;
  /**
   * Without a role list the comparison is with `undefined`, not `false`, so the section is
   * 'profile' until a list without FETCH_USER_PROFILE arrives. A section set by hand survives a
   * new list that leads to the same result, as the inner `computed` then reports no change.
   */
  protected readonly section = linkedSignal<'profile' | 'password'>(
    computed(() =>
      this.roles()?.includes('FETCH_USER_PROFILE') === false ? 'password' : 'profile',
    ),
  );
  protected readonly myprofile = this.forms.build(MY_PROFILE);
  protected readonly updatePasswordForm = this.forms.build(UPDATE_PASSWORD);
  protected readonly user = storedRecord({
    form: this.myprofile,
    // There is one record, that of the session, so the key is a constant and goes unused.
    read: (_: 'own') => this.backend.fetchUserProfile(),
    // The name may come in either spelling, and `firstname` wins. An empty text there counts as a
    // name: `??` passes over null and undefined alone.
    values: ({ profile, imageencoded }) => ({
      firstname: profile?.firstname ?? profile?.firstName,
      image: imageencoded,
    }),
  });
  protected readonly isSubmitting = this.sending.isSubmitting;

  constructor() {
    this.user.ask('own');
  }

  /**
   * The message is the key, and the value says whether it applies. It waits for a change, so a
   * profile stored without a name doesn't show it at once; a new picture counts as a change too.
   */
  protected nameHints(): Record<string, boolean> {
    return { [NAME_HINT]: this.myprofile.dirty && this.myprofile.invalid };
  }

  protected updateImage({ b64ImageData }: ProfileImage): void {
    this.myprofile.controls.image.setValue(b64ImageData);
    // `setValue()` leaves a control pristine, so a change made by code has to be marked here.
    this.myprofile.markAsDirty();
  }

  protected onSubmit(): void {
    if (this.myprofile.invalid) return;
    // With no picture in the form the stored one is sent again, so saving a name alone doesn't
    // send an empty picture in its place.
    const update = this.user.change('profile', ({ firstname, image }, { imageencoded, userid }) =>
      this.client.updateUserProfile({
        b64ImageData: image || imageencoded,
        deleteimageflag: 'false',
        profile: { firstname },
        uploadFileName: userid,
      }),
    );
    // Marked before the answer comes: an edit made while the request runs sets `dirty` again, and
    // the check below then keeps the view open.
    this.myprofile.markAsPristine();
    this.sending.submit(update, (_, isShown) => {
      this.toasts.uiSuccess({ summary: 'Success', detail: 'User Profile Updated' });
      this.backend.fetchUserProfile().subscribe({
        next: (profile) => {
          // Comes before the checks, so the service has the new profile even where the view stays
          // open.
          this.profiles.setProfile(profile);
          // What was entered since then, or in the other form, is not saved yet.
          if (!isShown || this.myprofile.dirty || this.updatePasswordForm.dirty) return;
          if (profile.profile?.firstname) this.closeProfile.emit();
        },
        // The update itself has succeeded by now, so a failed fetch is reported but takes nothing
        // back.
        error: (error) => this.errorHandler.handleError(error),
      });
    });
  }

  protected onSubmitpass(): void {
    if (this.updatePasswordForm.invalid) return;
    // `getRawValue()` has both keys for certain, where the type of `value` makes them optional.
    const { newPassword: password, confirmPassword } = this.updatePasswordForm.getRawValue();
    this.sending.submit(this.client.updateUserPassword({ password, confirmPassword }), () => {
      this.toasts.uiSuccess({ summary: 'Success', detail: 'Password Updated' });
      // The texts stay in the form. If it stayed dirty, a later save of the profile would not
      // close the view.
      this.updatePasswordForm.markAsPristine();
    });
  }
}
