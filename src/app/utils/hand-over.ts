import { inject } from '@angular/core';
import { type Observable, Subject } from 'rxjs';

import { SignedInSession } from './signed-in-session';

/**
 * Hands one record from a list to its edit form, and the news of a change back to the list. Each
 * feature has a service of its own that extends this.
 */
export abstract class HandOver<Record> {
  private record: Record | null = null;
  private readonly changes = new Subject<void>();
  /** Something was saved or removed: lists load again. */
  readonly changed: Observable<void> = this.changes.asObservable();

  constructor() {
    // The next user of this window must not find the last one's record.
    inject(SignedInSession).ended.subscribe(() => (this.record = null));
  }

  protected give(record: Record): void {
    this.record = record;
  }

  protected take(): Record | null {
    return this.record;
  }

  protected tellOfChange(): void {
    this.changes.next();
  }
}
