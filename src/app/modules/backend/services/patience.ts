import {
  HttpContext,
  HttpContextToken,
  HttpErrorResponse,
  type HttpEvent,
  type HttpHandlerFn,
  type HttpRequest,
  HttpResponse,
} from '@angular/common/http';
import { type Observable, catchError, tap, throwError, timeout } from 'rxjs';

import type { ServiceError } from '../../../entity';
import { isEnvelope } from './envelope';

/**
 * What a request asks of the server. A "read" may be sent again without harm, whatever its HTTP
 * method; after a "command" or an "upload" without an answer nobody knows whether it was done.
 */
export type RequestKind = 'read' | 'report' | 'command' | 'upload';

/** How long a request may show no sign of life. A long file gives one with each piece. */
const PATIENCE_MS: Record<RequestKind, number> = {
  read: 30_000,
  command: 30_000,
  report: 180_000,
  upload: 180_000,
};

const KIND = new HttpContextToken<RequestKind>(() => 'read');

export const asKind = (kind: RequestKind) => new HttpContext().set(KIND, kind);

export function isCommand({ context }: HttpRequest<unknown>): boolean {
  return ['command', 'upload'].includes(context.get(KIND));
}

/** What a gateway says when the server behind it doesn't answer. */
const GATEWAY = [502, 503, 504];

export function noAnswer(isOutcomeUnknown: boolean): ServiceError {
  const detail = isOutcomeUnknown
    ? 'It is unknown whether this was done. Please check before you try it again.'
    : 'Please check your connection and try again.';
  return { summary: 'No answer from the server', detail, severiry: null, isOutcomeUnknown };
}

/**
 * Ends requests that the server never answers with a `ServiceError` that tells what is then known.
 * An answer that can't be read tells nothing about a command either.
 */
export function withPatience(
  request: HttpRequest<unknown>,
  next: HttpHandlerFn,
): Observable<HttpEvent<unknown>> {
  const changesSomething = isCommand(request);
  // Without a connection nothing leaves the browser.
  const isOnline = navigator.onLine;
  const giveUp = (mayBeDone = isOnline) =>
    throwError(() => noAnswer(changesSomething && mayBeDone));
  return next(request.clone({ reportProgress: true })).pipe(
    tap((event) => {
      if (!changesSomething || !(event instanceof HttpResponse) || isEnvelope(event.body)) return;
      throw noAnswer(true);
    }),
    catchError((failure: unknown) => {
      if (!(failure instanceof HttpErrorResponse)) return throwError(() => failure);
      const { status, error } = failure;
      if (!status) return giveUp();
      const isRefusal = status >= 400 && status < 500;
      const isUnclear = GATEWAY.includes(status) || (changesSomething && !isRefusal);
      return isUnclear && !isEnvelope(error) ? giveUp(true) : throwError(() => failure);
    }),
    timeout({ each: PATIENCE_MS[request.context.get(KIND)], with: () => giveUp() }),
  );
}
