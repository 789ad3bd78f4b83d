import { CookieHelperService, SESSION_KEY, type StoredToken, startNextPage } from '../../../utils';

const store = new CookieHelperService();

export const SESSION_TIMED_OUT = {
  summary: 'Session Timed Out',
  detail: 'You have been logged out of the system due to inactivity. Please login again',
};
const NOTICE = 'session-timed-out';

/**
 * Ends the session of a refused token (by default the main session): an act-as window shows that
 * it is over, any other finds the way to the sign-in screen. A token that was removed or replaced
 * since ends nothing.
 */
export function terminateSession(refused: StoredToken = mainSession()): void {
  if (store.fetch(refused.key) !== refused.value) return;
  try {
    store.remove(refused.key);
  } catch {
    // A browser that refuses storage keeps no token either.
  }
  if (refused.value) leaveNotice();
  startNextPage(refused.key === SESSION_KEY ? '' : '#/nosession');
}

/** Whether the page started again because the session was over. True once. */
export function takeNotice(): boolean {
  try {
    const isLeft = sessionStorage.getItem(NOTICE) !== null;
    sessionStorage.removeItem(NOTICE);
    return isLeft;
  } catch {
    return false;
  }
}

/** The toast that tells of the end goes with the page; the next page shows it again. */
export function leaveNotice(): void {
  try {
    sessionStorage.setItem(NOTICE, '');
  } catch {
    // Then the sign-in screen says nothing.
  }
}

function mainSession(): StoredToken {
  return { key: SESSION_KEY, value: store.fetch(SESSION_KEY) };
}
