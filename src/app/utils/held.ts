import { type Signal, signal } from '@angular/core';
import { type Observable, Subject, defer, filter, map, merge, of, delay, takeUntil } from 'rxjs';

/** A value that screens share. Whoever asks gets it as it is, then each change; nobody a repeat. */
export class Held<T> {
  private readonly state = signal<T | undefined>(undefined);
  private readonly changes = new Subject<T>();
  readonly value: Signal<T | undefined> = this.state.asReadonly();

  /** Readers take it while a screen is being drawn, so the first value comes right after their turn. */
  readonly values: Observable<T> = defer(() =>
    merge(
      of(null).pipe(
        delay(0),
        map(() => this.state()),
        filter((value) => value !== undefined),
        takeUntil(this.changes),
      ),
      this.changes,
    ),
  );

  constructor(first?: T) {
    this.state.set(first);
  }

  set(value: T): void {
    this.state.set(value);
    this.changes.next(value);
  }

  /** Keeps nothing; readers stay as they are. */
  forget(): void {
    this.state.set(undefined);
  }
}
