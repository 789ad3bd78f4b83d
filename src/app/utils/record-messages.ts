import { inject } from '@angular/core';
import { type Observable, Subject, merge, of } from 'rxjs';

import { Doubts } from './doubts';
import { SignedInSession } from './signed-in-session';

/** News from a form to its list. */
export type RecordNews = 'added' | 'changed';

/**
 * Hands one record from a list to its edit form, and the news of a change back to the list. Each
 * feature has a service of its own that extends this and names what it hands over.
 */
export abstract class RecordMessages<Record> {
  private record: Record | null = null;
  private readonly changes = new Subject<RecordNews>();
  private readonly doubts = inject(Doubts);

  constructor() {
    // The next user of this window must not find the last one's record.
    inject(SignedInSession).ended.subscribe(() => (this.record = null));
  }

  protected readonly give = (record: Record): void => {
    this.record = record;
  };

  /** The record given last, once. */
  protected readonly take = (): Observable<Record | null> => of(this.record);

  protected readonly tellOfAddition = (): void => this.changes.next('added');
  protected readonly tellOfChange = (): void => this.changes.next('changed');

  /** Something was saved or removed, or may have been: lists load again. */
  protected readonly changed = (): Observable<RecordNews> => merge(this.changes, this.doubts);
}
