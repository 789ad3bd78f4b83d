import { Injectable, inject } from '@angular/core';
import {
  BehaviorSubject,
  NEVER,
  type Observable,
  Subject,
  concatMap,
  concatWith,
  dematerialize,
  filter,
  first,
  map,
  materialize,
} from 'rxjs';

import { CookieHelperService, SESSION_KEY, slotKey } from './cookie-helper.service';
import { windowSlot } from './window-slot';

/** A token and the key under which it was stored. */
export interface StoredToken {
  key: string;
  value: string;
}

/** The session that this window shows. */
@Injectable({ providedIn: 'root' })
export class SignedInSession {
  private readonly store = inject(CookieHelperService);
  private readonly ends = new Subject<void>();
  /**
   * By logout, by a refused token, by going home from an act-as session. Whatever was kept of the
   * session goes then.
   */
  readonly ended: Observable<void> = this.ends.asObservable();
  private count = 0;

  /** With it all requests go out, whoever signs in at another window meanwhile. */
  token = this.storedToken();
  /** Another token is stored by now, and nobody knows yet whose it is. */
  readonly isInDoubt = new BehaviorSubject(false);

  /** What the browser holds for the address of this window; all windows share the store. */
  storedToken(): StoredToken {
    const slot = windowSlot();
    const key = slot === null ? SESSION_KEY : slotKey(slot);
    return { key, value: this.store.fetch(key) };
  }

  /** Called by the signed-in frame when it goes. */
  end(): void {
    this.count++;
    this.isInDoubt.next(false);
    this.ends.next();
  }

  /** What it returns tells, whenever it is called, whether the session of now still lasts. */
  watch(): () => boolean {
    const now = this.count;
    return () => this.count === now;
  }

  /**
   * Hands on what comes while the session lasts that began the request; what comes in doubt has to
   * wait. Afterwards it stays silent: an end or a failure would also set something going in the next
   * session.
   */
  only<T>(answers: Observable<T>): Observable<T> {
    const isSure = this.isInDoubt.pipe(first((isInDoubt) => !isInDoubt));
    return answers.pipe(
      materialize(),
      concatWith(NEVER),
      concatMap((answer) => isSure.pipe(map(() => answer))),
      filter(this.watch()),
      dematerialize(),
    );
  }
}
