import { inject } from '@angular/core';

import { CookieHelperService, SESSION_KEY, slotKey, windowSlot } from '../utils';

/** Pages that a signed-out window may stay on: mailed links, shared vehicles, plans. */
const OPEN_TO_ALL =
  /^#\/(shared\/device\/[^/]+|identity\/(otp\/email|verify\/mobile|verify\/email\/[^/]+)|nosession|payments(\/[^?]*)?)\/?(\?|$)/;

/**
 * Whether the address that the window was opened on needs a sign-in first. Ask before the first
 * navigation: a refused one may change the address.
 */
export function needsSignIn(): boolean {
  const store = inject(CookieHelperService);
  const slot = windowSlot();
  const isSignedIn =
    store.fetch(SESSION_KEY) !== '' || (slot !== null && store.fetch(slotKey(slot)) !== '');
  return !isSignedIn && !OPEN_TO_ALL.test(location.hash);
}
