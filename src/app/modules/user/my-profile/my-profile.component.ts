import { ChangeDetectionStrategy, Component, inject, output } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';

import { UserProfileService } from '../../../utils';

/** The signed-in user's own data, to read. It can't be changed here yet. */
@Component({
  selector: 'vk-my-profile',
  templateUrl: './my-profile.component.html',
  styleUrl: './my-profile.component.scss',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class MyProfileComponent {
  readonly closeProfile = output<void>();

  protected readonly user = toSignal(inject(UserProfileService).getProfile());
}
