/*
 * Sends a user's own changes: the profile by PUT to the backend, the password by POST to the IAM
 * base address.
 */
import { Injectable } from '@angular/core';
import type { Observable } from 'rxjs';

import { environment } from '../../../../environments/environment';
import type { PasswordChange, ProfileUpdate } from '../../../entity';
import { BaseHttpService } from './base-http.service';

/** What users change about themselves. */
@Injectable({ providedIn: 'root' })
export class UserProfileManagerService extends BaseHttpService {
  private readonly UPDATE_USER_PROFILE_URL = `${this.BASE_URL}users/profile`;
  /**
   * Built on another base than the profile, so the two calls can succeed or fail independently of
   * each other.
   */
  private readonly CHANGE_PASSWORD_URL = `${environment.iamBaseUrl}password/change`;

  updateUserProfile(profile: ProfileUpdate): Observable<unknown> {
    return this.send('PUT', this.UPDATE_USER_PROFILE_URL, profile, 'upload');
  }

  updateUserPassword(change: PasswordChange): Observable<unknown> {
    return this.send('POST', this.CHANGE_PASSWORD_URL, change);
  }
}
