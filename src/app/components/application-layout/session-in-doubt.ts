import { ApplicationRef, type Signal, inject, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import {
  catchError,
  distinctUntilChanged,
  filter,
  fromEvent,
  map,
  merge,
  of,
  retry,
  startWith,
  switchMap,
  tap,
} from 'rxjs';

import type { Id } from '../../entity';
import { ApplicationBackendService } from '../../modules/backend/services';
import { CookieHelperService, SESSION_KEY, slotKey, startNextPage, windowSlot } from '../../utils';

/**
 * Whose session is it that this page shows? Without its token, or at an address that names another
 * slot, the page starts anew. All windows share the tokens: once another window has replaced this
 * one's, what shows here may be another user's. The result is true until that is known: then either
 * all is as it was, or the page starts anew. It also does so if nobody can say whose token it is.
 */
export function sessionInDoubt(shownUser: () => Id | undefined): Signal<boolean> {
  const backend = inject(ApplicationBackendService);
  const store = inject(CookieHelperService);
  const slot = windowSlot();
  const key = slot === null ? SESSION_KEY : slotKey(slot);
  const isInDoubt = signal(false);
  const findUser = () =>
    backend.fetchUserProfile().pipe(
      retry({ count: 1, delay: 1000 }),
      map(({ userid }) => userid),
      catchError(() => of(undefined)),
    );

  // The browser's Back may show a page as it was when it was left, whoever has signed in or out since.
  merge(...['storage', 'pageshow', 'popstate'].map((event) => fromEvent(window, event)))
    .pipe(
      // The token may have gone while the frame was on its way.
      startWith(new Event('start')),
      map((event) => ({
        token: windowSlot() === slot ? store.fetch(key) : '',
        // Then only the server knows whether the session has lasted.
        isBack: 'persisted' in event && !!event.persisted,
      })),
      tap(({ token }) => token || startNextPage()),
      distinctUntilChanged((last, now) => last.token === now.token && !now.isBack),
      filter(({ token }, change) => change > 0 && token !== ''),
      tap(() => isInDoubt.set(true)),
      switchMap(findUser),
      takeUntilDestroyed(),
    )
    .subscribe((user) => {
      if (user === undefined || user !== shownUser()) startNextPage();
      else isInDoubt.set(false);
    });

  // Browsers draw a page that they have kept before it hears of that.
  const application = inject(ApplicationRef);
  const { classList } = document.documentElement;
  merge(fromEvent(window, 'pagehide'), fromEvent(window, 'pageshow'))
    .pipe(takeUntilDestroyed())
    .subscribe(({ type }) => {
      // By now it is known whether something covers the page.
      if (type === 'pageshow') application.tick();
      classList.toggle('vk-kept', type === 'pagehide');
    });
  return isInDoubt.asReadonly();
}
