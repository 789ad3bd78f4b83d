import { HttpResponse } from '@angular/common/http';
import { Injectable, inject } from '@angular/core';
import { EMPTY, type Observable, ReplaySubject, Subject, concat, defer, finalize, tap } from 'rxjs';

import { SignedInSession } from './signed-in-session';

/** What this window asks the servers to change. */
@Injectable({ providedIn: 'root' })
export class Commands {
  private readonly ends = new Subject<void>();
  /** Tells of each command that has ended, whatever came of it: only the servers know that. */
  readonly ended: Observable<void> = this.ends.asObservable();
  /** The last one for each record. */
  private readonly turns = new Map<string, Observable<never>>();

  constructor() {
    // What an ended session asked for is answered to nobody.
    inject(SignedInSession).ended.subscribe(() => this.turns.clear());
  }

  follow<T>(answers: Observable<T>): Observable<T> {
    return answers.pipe(
      tap({
        next: (event) => event instanceof HttpResponse && this.ends.next(),
        error: () => this.ends.next(),
      }),
    );
  }

  /**
   * For a command that reads a record and writes it back, changed. The next one for the same record
   * begins when this one has ended: it would else put back what was there before.
   */
  inTurn<T>(record: unknown, command: Observable<T>): Observable<T> {
    return defer(() => {
      const key = JSON.stringify(record);
      const before = this.turns.get(key) ?? EMPTY;
      const end = new ReplaySubject<never>();
      this.turns.set(key, end);
      return concat(before, command).pipe(finalize(() => end.complete()));
    });
  }
}
