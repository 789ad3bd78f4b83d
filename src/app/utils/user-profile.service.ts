import { Injectable, signal } from '@angular/core';
import type { Observable } from 'rxjs';

import type { UserProfile } from '../entity';
import { Held } from './held';

/** The signed-in user's profile. */
@Injectable({ providedIn: 'root' })
export class UserProfileService {
  private readonly profile = new Held<UserProfile>();
  /** It could not be read: nobody waits for it in vain. */
  readonly isMissing = signal(false);

  setProfile(profile: UserProfile): void {
    this.isMissing.set(false);
    this.profile.set(profile);
  }

  /** The next one is on its way. */
  forget(): void {
    this.isMissing.set(false);
    this.profile.forget();
  }

  /** A known profile comes right after the caller's turn. */
  getProfile(): Observable<UserProfile> {
    return this.profile.values;
  }

  setProfileImage(imageencoded: string): void {
    const profile = this.profile.value();
    if (profile) this.setProfile({ ...profile, imageencoded });
  }
}
