import { type WritableSignal, inject, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { type Observable, Subject, of, tap } from 'rxjs';

import type { Id, ServiceError } from '../entity';
import { SignedInSession } from './signed-in-session';

/** What a form reads its record by. The record itself would be an old one. */
type Ids = Id | Partial<Record<string, Id>>;

/** What keeps the place in a list. */
export type ListPlace = Pick<RecordMessages<never>, 'place'>;

/**
 * Tells a form which record to edit, and its list that one was added; also where in the list the
 * user was. Each feature has a service of its own that extends this and names what it hands over.
 */
export abstract class RecordMessages<Chosen extends Ids = never> {
  private chosen: Chosen | null = null;
  private readonly additions = new Subject<void>();
  private readonly places = new Map<string, { now: WritableSignal<unknown>; first: unknown }>();

  constructor() {
    // The next user of this window must not find the last one's record.
    inject(SignedInSession).ended.subscribe(() => {
      this.chosen = null;
      this.beginAnew();
    });
  }

  /**
   * Where the user is in the list, which sets it as he moves, for when he comes back: whoever edits
   * twenty records on a page of their own would else search twenty times. A feature with more than
   * one list names them.
   */
  place<Place>(first: Place, list = ''): WritableSignal<Place> {
    if (!this.places.has(list)) this.places.set(list, { now: signal<unknown>(first), first });
    return this.places.get(list)!.now as WritableSignal<Place>;
  }

  protected readonly give = (chosen: Chosen): void => {
    this.chosen = chosen;
  };

  /** What was given last, once. */
  protected readonly take = (): Observable<Chosen | null> => of(this.chosen);

  /**
   * Around the request that adds a record: the list begins anew, since what was searched for may not
   * hold it. So it does if nobody knows whether the record was added.
   */
  adding<Answer>(request: Observable<Answer>): Observable<Answer> {
    const tell = () => {
      this.beginAnew();
      this.additions.next();
    };
    return request.pipe(
      tap({ next: tell, error: (failure: ServiceError) => failure.isOutcomeUnknown && tell() }),
    );
  }

  /** For a list, as long as it is on show. */
  onAdded(beginAnew: () => unknown): void {
    this.additions.pipe(takeUntilDestroyed()).subscribe(beginAnew);
  }

  private beginAnew(): void {
    this.places.forEach(({ now, first }) => now.set(first));
  }
}
