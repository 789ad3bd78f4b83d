import { Injectable, inject } from '@angular/core';
import { type PreloadingStrategy, type Route, Router } from '@angular/router';
import { EMPTY, Observable, catchError, switchMap } from 'rxjs';

import { whenIdle } from './utils';

/** Fetches the routes marked with `data: { preload: true }` once the shown page is at rest. */
@Injectable({ providedIn: 'root' })
export class PreloadWhenIdle implements PreloadingStrategy {
  private readonly router = inject(Router);

  preload(route: Route, load: () => Observable<unknown>): Observable<unknown> {
    // Who follows a shared vehicle has no account.
    const isNeeded = !this.router.url.startsWith('/shared/');
    if (!route.data?.['preload'] || !isNeeded) return EMPTY;
    return new Observable<void>((subscriber) => {
      whenIdle(() => subscriber.next());
    }).pipe(
      switchMap(load),
      // Whoever opens the page is told.
      catchError(() => EMPTY),
    );
  }
}
