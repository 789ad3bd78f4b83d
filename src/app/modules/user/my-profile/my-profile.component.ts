import {
  ChangeDetectionStrategy,
  Component,
  ErrorHandler,
  inject,
  output,
  signal,
} from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { ReactiveFormsModule } from '@angular/forms';
import { first } from 'rxjs';

import { type Form, FormBuilderService, PASSWORD } from '../../../core/formbuilder';
import type { ProfileImage, UserProfile } from '../../../entity';
import { NotificationUtilService, UserProfileService } from '../../../utils';
import { ApplicationBackendService, UserProfileManagerService } from '../../backend/services';
import { ownProfile } from '../../common';
import {
  BusyButtonComponent,
  FieldComponent,
  FixedFieldComponent,
  LoadStateComponent,
  ShowAuthedDirective,
  submission,
} from '../../ui-components';
import { ProfileImageComponent } from '../profile-image/profile-image.component';

const MY_PROFILE: Form<{ firstname: string }> = {
  elements: [{ key: 'firstname', active: true, required: true, regex: /^.{1,25}$/ }],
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

  protected readonly section = signal<'profile' | 'password'>('profile');
  protected readonly userProfile = signal<UserProfile | undefined>(undefined);
  protected readonly imagepath = signal<string | undefined>(undefined);
  protected readonly myprofile = this.forms.build(MY_PROFILE);
  protected readonly updatePasswordForm = this.forms.build(UPDATE_PASSWORD);
  protected readonly isSubmitting = this.sending.isSubmitting;

  protected readonly own = ownProfile();

  constructor() {
    this.profiles
      .getProfile()
      .pipe(first(null, undefined), takeUntilDestroyed())
      .subscribe((profile) => profile && this.createForm(profile));
  }

  protected nameHints(): Record<string, boolean> {
    return { [NAME_HINT]: this.myprofile.dirty && this.myprofile.invalid };
  }

  protected updateImage({ b64ImageData }: ProfileImage): void {
    this.imagepath.set(b64ImageData);
    this.myprofile.markAsDirty();
  }

  protected onSubmit(): void {
    if (this.myprofile.invalid) return;
    const update = this.client.updateUserProfile({
      b64ImageData: this.imagepath(),
      deleteimageflag: 'false',
      profile: { firstname: this.myprofile.getRawValue().firstname },
      uploadFileName: this.userProfile()!.userid,
    });
    this.myprofile.markAsPristine();
    this.sending.submit(update, (_, isShown) =>
      this.backend.fetchUserProfile().subscribe({
        next: (profile) => {
          this.toasts.uiSuccess({ summary: 'Success', detail: 'User Profile Updated' });
          this.profiles.setProfile(profile);
          // What was entered since then is not saved yet.
          if (!isShown || this.myprofile.dirty) return;
          if (profile?.profile?.firstname) this.closeProfile.emit();
        },
        error: (error) => this.errorHandler.handleError(error),
      }),
    );
  }

  protected onSubmitpass(): void {
    if (this.updatePasswordForm.invalid) return;
    const { newPassword: password, confirmPassword } = this.updatePasswordForm.getRawValue();
    this.sending.submit(this.client.updateUserPassword({ password, confirmPassword }), () =>
      this.toasts.uiSuccess({ summary: 'Success', detail: 'Password Updated' }),
    );
  }

  private createForm(user: UserProfile): void {
    this.userProfile.set(user);
    this.imagepath.set(user.imageencoded);
    this.myprofile.reset({ firstname: user.profile?.firstname ?? user.profile?.firstName ?? '' });
  }
}
