import { type Signal, inject } from '@angular/core';
import type { Observable } from 'rxjs';

import { ApplicationLayoutService } from '../../../utils';
import { submission } from '../form-parts/submission';

/** How an add or edit form in the left flap saves. */
export interface FlapForm {
  readonly isSubmitting: Signal<boolean>;
  /**
   * Sends the request, unless one is under way. After a success `saved` runs and the flap closes,
   * but only while it still shows this form: the user may have opened another one. What it returns
   * ends with the request.
   */
  submit<Answer>(
    request: Observable<Answer>,
    saved: (answer: Answer) => void,
    failed?: (error: unknown) => void,
  ): Observable<never>;
}

export function flapForm(): FlapForm {
  const layout = inject(ApplicationLayoutService);
  const { isSubmitting, submit } = submission();
  return {
    isSubmitting,
    submit: (request, saved, failed) =>
      submit(
        request,
        (answer, isShown) => {
          saved(answer);
          if (isShown) layout.hideLeftFlap();
        },
        failed,
      ),
  };
}
