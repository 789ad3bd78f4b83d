import { inject } from '@angular/core';
import { type Observable, Subject, of } from 'rxjs';

import { SignedInSession } from './signed-in-session';

/**
 * Hands one record from a list to its edit form, and the news of a change back to the list. Each
 * feature has a service of its own that extends this.
 */
export abstract class HandOver<Record> {
  private record: Record | null = null;
  private readonly changes = new Subject<true>();
  /** Something was saved or removed: lists load again. */
  protected readonly changed: Observable<true> = this.changes.asObservable();

  constructor() {
    // The next user of this window must not find the last one's record.
    inject(SignedInSession).ended.subscribe(() => (this.record = null));
  }

  protected give(record: Record): void {
    this.record = record;
  }

  /** The record given last, once. */
  protected take(): Observable<Record | null> {
    return of(this.record);
  }

  protected tellOfChange(): void {
    this.changes.next(true);
  }
}
