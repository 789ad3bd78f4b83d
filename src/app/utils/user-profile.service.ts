import { Injectable } from '@angular/core';
import { type Observable, Subject } from 'rxjs';

import type { UserProfile } from '../entity';

/** The signed-in user's profile. */
@Injectable({ providedIn: 'root' })
export class UserProfileService {
  private profile: UserProfile | null = null;
  private readonly profileSubject = new Subject<UserProfile>();

  setProfile(profile: UserProfile | null): void {
    this.profile = profile;
    this.play();
  }

  /** A known profile comes right after the caller's turn, and again whenever anybody asks. */
  getProfile(): Observable<UserProfile> {
    setTimeout(() => this.play());
    return this.profileSubject;
  }

  play(): void {
    if (this.profile) this.profileSubject.next(this.profile);
  }

  setProfileImage(dataUrl: string): void {
    if (!this.profile) return;
    this.profile.imageencoded = dataUrl;
    this.play();
  }
}
