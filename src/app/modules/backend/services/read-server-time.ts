import {
  HttpErrorResponse,
  type HttpEvent,
  type HttpHandlerFn,
  type HttpRequest,
  HttpResponse,
} from '@angular/common/http';
import { type Observable, tap } from 'rxjs';

import { askServerTime, isOwnServer, knowsServerTime, learnServerTime } from '../../../utils';

let isAsked = false;

/**
 * Keeps `serverNow()` right by what our own servers answer. It has to be their answer of now: what the
 * browser has kept has an old date, and may be another user's. Firefox takes that after a Back.
 */
export function readServerTime(
  request: HttpRequest<unknown>,
  next: HttpHandlerFn,
): Observable<HttpEvent<unknown>> {
  if (!isOwnServer(request.url)) return next(request);
  const askedMs = Date.now();
  const read = (answer: unknown) => {
    const isAnswer = answer instanceof HttpResponse || answer instanceof HttpErrorResponse;
    if (!isAnswer || !answer.status) return;
    const date = answer.headers.get('date');
    if (date) learnServerTime(date, askedMs);
    else if (!knowsServerTime() && !isAsked) {
      isAsked = true;
      void askServerTime();
    }
  };
  return next(request.clone({ cache: 'no-store' })).pipe(
    tap<HttpEvent<unknown>>({ next: read, error: read }),
  );
}
