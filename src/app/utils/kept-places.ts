import { Injectable, inject } from '@angular/core';

import { SignedInSession } from './signed-in-session';

/**
 * Where the user was in a list, for when he comes back to it: whoever edits twenty of its records on
 * a page of their own would else search twenty times.
 */
@Injectable({ providedIn: 'root' })
export class KeptPlaces {
  private readonly places = new Map<string, object>();

  constructor() {
    inject(SignedInSession).ended.subscribe(() => this.places.clear());
  }

  /** The place in the list of this name. The list changes it as its user moves. */
  of<Place extends object>(list: string, first: Place): Place {
    if (!this.places.has(list)) this.places.set(list, first);
    return this.places.get(list) as Place;
  }

  /** The list begins anew: a record that was added may not be among those that were searched for. */
  forget(list: string): void {
    this.places.delete(list);
  }
}
