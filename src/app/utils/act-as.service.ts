import { inject, Injectable } from '@angular/core';

import { CookieHelperService, slotKey } from './cookie-helper.service';
import { windowSlot } from './window-slot';

/**
 * Sessions as one of the user's sub-users, each in a window of its own. The window's address begins
 * with the number of the slot that holds its token.
 */
@Injectable({ providedIn: 'root' })
export class ActAsService {
  private readonly store = inject(CookieHelperService);

  /**
   * Stores the token in the lowest free slot, where it stays until `endSession`. The address is for a
   * window of its own.
   */
  beginNewSessionWithToken(token: string): { slot: number; address: string } {
    let slot = 0;
    while (this.store.fetch(slotKey(slot))) slot++;
    this.store.setToken(slotKey(slot), token);
    return { slot, address: new URL(`#/${slot}/app/dashboard`, document.baseURI).href };
  }

  isActingAs(): boolean {
    return windowSlot() !== null;
  }

  /** The slot of this window; null in a window of the user's own session. */
  getActingNum(): number | null {
    return windowSlot();
  }

  endSession(slot: number): void {
    this.store.remove(slotKey(slot));
  }

  /** Whoever signs in next at this browser must not find the sessions of the last user. */
  endAllSessions(): void {
    for (const key of storedKeys()) {
      if (/^acting_\d+$/.test(key)) this.store.remove(key);
    }
  }
}

function storedKeys(): string[] {
  try {
    return Object.keys(localStorage);
  } catch {
    return [];
  }
}
