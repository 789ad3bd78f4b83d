import { Injectable } from '@angular/core';
import { type Observable, Subject, type Subscription, defer, filter, finalize, tap } from 'rxjs';

import type { ServiceError } from '../entity';

interface End {
  /** Of the command, counted from the first one on. */
  number: number;
  isOutcomeUnknown: boolean;
}

/** What this window has asked the servers to change. */
@Injectable({ providedIn: 'root' })
export class Commands {
  private sent = 0;
  private readonly ends = new Subject<End>();

  /** Hands on the answers to a command, which is under way until the last one. */
  follow<T>(answers: Observable<T>, isLast: (answer: T) => boolean): Observable<T> {
    return defer(() => {
      const number = ++this.sent;
      let isUnderWay = true;
      const end = (isOutcomeUnknown = false) => {
        if (!isUnderWay) return;
        isUnderWay = false;
        this.ends.next({ number, isOutcomeUnknown });
      };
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
   * For whoever has just begun to read something: tells when it may have become another one. That is
   * when a command ends that was sent before the answer came, and when nobody knows whether a later
   * one was carried out.
   */
  outdated(reading: Subscription): Observable<unknown> {
    let sentBefore = Infinity;
    reading.add(() => (sentBefore = this.sent));
    return this.ends.pipe(
      filter(({ number, isOutcomeUnknown }) => isOutcomeUnknown || number <= sentBefore),
    );
  }
}
