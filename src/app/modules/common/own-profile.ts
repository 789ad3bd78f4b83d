import { type Signal, computed, effect, inject, untracked } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { tap } from 'rxjs';

import type { UserProfile } from '../../entity';
import { UserProfileService } from '../../utils';
import { ApplicationBackendService } from '../backend/services';
import { type Latest, latest } from '../ui-components';

export interface OwnProfile extends Pick<Latest<void, unknown>, 'state' | 'retry'> {
  readonly value: Signal<UserProfile | undefined>;
}

/** The signed-in user's profile. What the frame could not read is asked for once more. */
export function ownProfile(): OwnProfile {
  const profiles = inject(UserProfileService);
  const backend = inject(ApplicationBackendService);
  const missing = latest(() =>
    backend.fetchUserProfile().pipe(tap((profile) => profiles.setProfile(profile))),
  );
  effect(() => {
    if (profiles.isMissing()) untracked(() => missing.ask());
  });
  return {
    value: toSignal(profiles.getProfile()),
    // At first the frame itself is reading it.
    state: computed(() => (missing.state() === 'idle' ? 'loading' : missing.state())),
    retry: missing.retry,
  };
}
