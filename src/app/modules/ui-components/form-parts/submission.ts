import { DestroyRef, ErrorHandler, type Signal, inject, signal } from '@angular/core';
import { EMPTY, type Observable, Subject, finalize } from 'rxjs';

/** Sends what a form holds, one request at a time. */
export interface Submission {
  readonly isSubmitting: Signal<boolean>;
  /**
   * Sends the request, unless one is under way. Once the screen is gone, `isShown` is false and
   * `answered` must neither navigate nor close anything. A failure shows as a toast, unless the form
   * has something of its own to say about it.
   *
   * What it returns ends with the request, whatever the outcome. So a dialog can ask first:
   * `dialogs.confirm({ content, run: () => sending.submit(request, answered) })`.
   */
  submit<Answer>(
    request: Observable<Answer>,
    answered: (answer: Answer, isShown: boolean) => void,
    failed?: (error: unknown) => void,
  ): Observable<never>;
}

/** Forms in the left flap take `flapForm()`, which also closes it. */
export function submission(): Submission {
  const errorHandler = inject(ErrorHandler);
  const isSubmitting = signal(false);
  let isShown = true;
  inject(DestroyRef).onDestroy(() => (isShown = false));

  return {
    isSubmitting: isSubmitting.asReadonly(),
    submit: (request, answered, failed = (error) => errorHandler.handleError(error)) => {
      if (isSubmitting()) return EMPTY;
      isSubmitting.set(true);
      const ended = new Subject<never>();
      const end = () => {
        isSubmitting.set(false);
        ended.complete();
      };
      request.pipe(finalize(end)).subscribe({
        next: (answer) => answered(answer, isShown),
        error: failed,
      });
      return ended;
    },
  };
}
