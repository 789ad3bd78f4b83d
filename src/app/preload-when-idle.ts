import { Injectable } from '@angular/core';
import { type PreloadingStrategy, type Route } from '@angular/router';
import { EMPTY, Observable, switchMap } from 'rxjs';

/** Fetches the routes marked with `data: { preload: true }` once the shown page is at rest. */
@Injectable({ providedIn: 'root' })
export class PreloadWhenIdle implements PreloadingStrategy {
  preload(route: Route, load: () => Observable<unknown>): Observable<unknown> {
    if (!route.data?.['preload']) return EMPTY;
    return new Observable<void>((subscriber) => {
      const fetch = () => subscriber.next();
      // Not every browser can tell when it is idle.
      if ('requestIdleCallback' in window) requestIdleCallback(fetch, { timeout: 2000 });
      else setTimeout(fetch, 500);
    }).pipe(switchMap(load));
  }
}
