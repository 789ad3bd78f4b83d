import { Injectable, signal } from '@angular/core';

import type { RouteEntry } from '../entity';

/**
 * The views by their keys, read once at start-up. It stands apart from the resolver, which brings
 * the encryption that a sign-in page has no use for.
 */
@Injectable({ providedIn: 'root' })
export class ViewTable {
  /** Unset until it could be read. */
  routes?: RouteEntry[];
  /** The first answer is there, whatever it was. */
  readonly isAnswered = signal(false);

  /** Takes the answer of its request; anything but a list leaves it unset. */
  setRoutes(answer: unknown): void {
    if (Array.isArray(answer)) this.routes = answer;
    this.isAnswered.set(true);
  }
}
