import { CookieHelperService, SESSION_KEY, type SentToken } from '../../../utils';

const store = new CookieHelperService();

/**
 * Ends the session of a refused token (by default the main session): an act-as window shows that
 * it is over, any other starts again. A token that was removed or replaced since ends nothing.
 */
export function terminateSession(refused: SentToken = mainSession()): void {
  if (store.fetch(refused.key) !== refused.value) return;
  try {
    store.remove(refused.key);
  } catch {
    // A browser that refuses storage keeps no token either.
  }
  if (refused.key !== SESSION_KEY) location.hash = '#/nosession';
  // Without its hash the address loads anew, and start-up finds the way to the sign-in screen.
  else location.assign(location.href.split('#')[0]);
}

function mainSession(): SentToken {
  return { key: SESSION_KEY, value: store.fetch(SESSION_KEY) };
}
