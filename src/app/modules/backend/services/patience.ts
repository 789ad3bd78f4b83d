import {
  HttpContext,
  HttpContextToken,
  HttpErrorResponse,
  type HttpEvent,
  type HttpHandlerFn,
  type HttpRequest,
} from '@angular/common/http';
import { type Observable, catchError, throwError, timeout } from 'rxjs';

import type { ServiceError } from '../../../entity';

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

/** Neither the server nor a gateway before it has answered. */
function noAnswer(isOutcomeUnknown: boolean): ServiceError {
  const detail = isOutcomeUnknown
    ? 'It is unknown whether this was done. Please check before you try it again.'
    : 'Please check your connection and try again.';
  return { summary: 'No answer from the server', detail, severiry: null };
}

/** Ends requests that are never answered with a `ServiceError` that tells what is then known. */
export function withPatience(
  request: HttpRequest<unknown>,
  next: HttpHandlerFn,
): Observable<HttpEvent<unknown>> {
  const kind = request.context.get(KIND);
  const changesSomething = kind === 'command' || kind === 'upload';
  // Without a connection nothing leaves the browser.
  const mayArrive = navigator.onLine;
  const giveUp = () => throwError(() => noAnswer(changesSomething && mayArrive));
  return next(request.clone({ reportProgress: true })).pipe(
    catchError((failure: unknown) => {
      const status = failure instanceof HttpErrorResponse ? failure.status : undefined;
      return status === 0 || status === 504 ? giveUp() : throwError(() => failure);
    }),
    timeout({ each: PATIENCE_MS[kind], with: giveUp }),
  );
}
