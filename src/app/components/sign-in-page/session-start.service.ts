import { inject, Injectable } from '@angular/core';
import { Router } from '@angular/router';

import {
  ActAsService,
  CookieHelperService,
  NotificationUtilService,
  SESSION_KEY,
  isToken,
} from '../../utils';

@Injectable({ providedIn: 'root' })
export class SessionStartService {
  private readonly actAs = inject(ActAsService);
  private readonly store = inject(CookieHelperService);
  private readonly toasts = inject(NotificationUtilService);
  private readonly router = inject(Router);

  /** Takes the answer to a sign-in: a token opens the application, anything else is a failure. */
  begin(answer: unknown): void {
    if (!isToken(answer)) {
      this.toasts.uiError({ summary: 'Error', detail: 'Server Error' });
      return;
    }
    // At another window the last user may still be signed in.
    this.actAs.endAllSessions();
    try {
      this.store.setToken(SESSION_KEY, answer);
    } catch {
      const detail = 'This browser keeps no session. Please allow cookies for this page.';
      this.toasts.uiError({ summary: 'Error', detail });
      return;
    }
    this.toasts.settle();
    // Back leads to where the user came from, not to the sign-in page.
    this.router.navigateByUrl('/app/vehicles', { replaceUrl: true });
  }
}
