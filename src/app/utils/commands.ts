import { Injectable } from '@angular/core';
import { type Observable, Subject, defer, filter, finalize, tap } from 'rxjs';

import type { ServiceError } from '../entity';

interface End {
  command: object;
  isOutcomeUnknown: boolean;
}

/** What this window has asked the servers to change. */
@Injectable({ providedIn: 'root' })
export class Commands {
  private readonly underWay = new Set<object>();
  private readonly ends = new Subject<End>();

  /** Hands on the answers to a command, which is under way until the last one. */
  follow<T>(answers: Observable<T>, isLast: (answer: T) => boolean): Observable<T> {
    return defer(() => {
      const command = {};
      const end = (isOutcomeUnknown = false) => {
        if (this.underWay.delete(command)) this.ends.next({ command, isOutcomeUnknown });
      };
      this.underWay.add(command);
      return answers.pipe(
        tap({
          next: (answer) => isLast(answer) && end(),
          error: (failure: Partial<ServiceError>) => end(failure.isOutcomeUnknown),
        }),
        finalize(end),
      );
    });
  }

  /**
   * For whoever reads something now: tells when it may have become another one. That is when a
   * command ends that is under way, and when nobody knows whether a later one was carried out.
   */
  outdated(): Observable<unknown> {
    const underWay = new Set(this.underWay);
    return this.ends.pipe(
      filter(({ command, isOutcomeUnknown }) => isOutcomeUnknown || underWay.has(command)),
    );
  }
}
