import { type Signal, inject, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import {
  catchError,
  defaultIfEmpty,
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
import { ApplicationBackendService, terminateSession } from '../../modules/backend/services';
import { ReqInterceptorService } from '../../utils';

/**
 * All windows share the tokens. Once another window has replaced the one that this window sends,
 * what shows here may be another user's. The result is true until that is known: then either all is
 * as it was, or the page starts anew. It also does so if nobody can say whose token it is.
 */
export function sessionInDoubt(shownUser: () => Id | undefined): Signal<boolean> {
  const backend = inject(ApplicationBackendService);
  const tokens = inject(ReqInterceptorService);
  const isInDoubt = signal(false);
  const findUser = () =>
    backend.fetchUserProfile().pipe(
      retry({ count: 1, delay: 1000 }),
      map((profile) => profile?.userid),
      defaultIfEmpty(undefined),
      catchError(() => of(undefined)),
    );

  // The browser's Back may show a page as it was when it was left, whoever has signed in since.
  merge(fromEvent(window, 'storage'), fromEvent(window, 'pageshow'))
    .pipe(
      startWith(null),
      map(() => tokens.getCookie()),
      distinctUntilChanged(),
      // It may have gone while the frame was on its way.
      filter((token, change) => change > 0 || !token),
      tap((token) => (token ? isInDoubt.set(true) : terminateSession())),
      switchMap((token) => (token ? findUser() : [])),
      takeUntilDestroyed(),
    )
    .subscribe((user) => {
      if (user === undefined || user !== shownUser()) location.reload();
      else isInDoubt.set(false);
    });
  return isInDoubt.asReadonly();
}
