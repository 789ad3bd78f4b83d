import { ApplicationRef, type Signal, inject } from '@angular/core';
import { takeUntilDestroyed, toSignal } from '@angular/core/rxjs-interop';
import {
  distinctUntilChanged,
  filter,
  fromEvent,
  map,
  merge,
  retry,
  startWith,
  switchMap,
  tap,
} from 'rxjs';

import type { Id } from '../../entity';
import { ApplicationBackendService } from '../../modules/backend/services';
import { SignedInSession, startNextPage } from '../../utils';

/**
 * Whose session is it that this page shows? Without its token, or at an address that names another
 * slot, the page starts anew. All windows share the tokens: once another window has replaced this
 * one's, what shows here may be another user's. The result is true until the server has said whose
 * token it is, however long that takes: then either all is as it was, or the page starts anew.
 */
export function sessionInDoubt(shownUser: () => Id | undefined): Signal<boolean> {
  const backend = inject(ApplicationBackendService);
  const session = inject(SignedInSession);
  session.token = session.storedToken();

  // The browser's Back may show a page as it was when it was left, whoever has signed in or out since.
  merge(...['storage', 'pageshow', 'popstate'].map((event) => fromEvent(window, event)))
    .pipe(
      // The token may have gone while the frame was on its way.
      startWith(new Event('start')),
      map((event) => {
        const { key, value } = session.storedToken();
        return {
          token: key === session.token.key ? value : '',
          // Then only the server knows whether the session has lasted.
          isBack: 'persisted' in event && !!event.persisted,
        };
      }),
      tap(({ token }) => token || startNextPage()),
      distinctUntilChanged((last, now) => last.token === now.token && !now.isBack),
      filter(({ token }, change) => change > 0 && token !== ''),
      tap(() => session.isInDoubt.next(true)),
      switchMap(({ token }) =>
        backend.fetchUserOf(token).pipe(
          retry({ delay: 1000 }),
          map((user) => ({ token, userid: user?.userid })),
        ),
      ),
      takeUntilDestroyed(),
    )
    .subscribe(({ token, userid }) => {
      const { key, value } = session.token;
      const isSame = userid !== undefined && (token === value || userid === shownUser());
      if (!isSame) return startNextPage();
      session.token = { key, value: token };
      session.isInDoubt.next(false);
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
  return toSignal(session.isInDoubt, { requireSync: true });
}
