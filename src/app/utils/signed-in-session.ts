import { Injectable } from '@angular/core';
import {
  NEVER,
  type Observable,
  Subject,
  concatWith,
  dematerialize,
  filter,
  materialize,
} from 'rxjs';

/**
 * The end of the session that this window showed: by logout, by a refused token, by going home
 * from an act-as session. Whatever was kept of that session goes then.
 */
@Injectable({ providedIn: 'root' })
export class SignedInSession {
  private readonly ends = new Subject<void>();
  readonly ended: Observable<void> = this.ends.asObservable();
  private count = 0;

  /** Called by the signed-in frame when it goes. */
  end(): void {
    this.count++;
    this.ends.next();
  }

  /** What it returns tells, whenever it is called, whether the session of now still lasts. */
  watch(): () => boolean {
    const now = this.count;
    return () => this.count === now;
  }

  /**
   * Hands on what comes while the session lasts that began the request. Afterwards it stays silent:
   * an end or a failure would also set something going in the next session.
   */
  only<T>(answers: Observable<T>): Observable<T> {
    return answers.pipe(materialize(), concatWith(NEVER), filter(this.watch()), dematerialize());
  }
}
