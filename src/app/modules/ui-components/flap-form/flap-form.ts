import { DestroyRef, ErrorHandler, type Signal, inject, signal } from '@angular/core';
import { type Observable, finalize } from 'rxjs';

import { ApplicationLayoutService } from '../../../utils';

/** How an add or edit form in the left flap saves. */
export interface FlapForm {
  readonly isSubmitting: Signal<boolean>;
  /**
   * Sends the request, unless one is under way. After a success `saved` runs and the flap closes,
   * but only while it still shows this form: the user may have opened another one.
   */
  submit<Answer>(request: Observable<Answer>, saved: (answer: Answer) => void): void;
}

export function flapForm(): FlapForm {
  const layout = inject(ApplicationLayoutService);
  const errorHandler = inject(ErrorHandler);
  const isSubmitting = signal(false);
  let isShown = true;
  inject(DestroyRef).onDestroy(() => (isShown = false));

  return {
    isSubmitting: isSubmitting.asReadonly(),
    submit: (request, saved) => {
      if (isSubmitting()) return;
      isSubmitting.set(true);
      request.pipe(finalize(() => isSubmitting.set(false))).subscribe({
        next: (answer) => {
          saved(answer);
          if (isShown) layout.hideLeftFlap();
        },
        error: (error) => errorHandler.handleError(error),
      });
    },
  };
}
