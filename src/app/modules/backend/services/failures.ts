import { HttpErrorResponse } from '@angular/common/http';
import { EMPTY, type Observable, throwError } from 'rxjs';

import type { EnvelopeError, ServiceError } from '../../../entity';
import { tokenSentWith } from '../../../utils';
import { UNREADABLE } from './envelope';
import { SESSION_TIMED_OUT, leaveNotice, terminateSession } from './session-end';

/** A request that nobody answered has its texts already. */
type Failure = HttpErrorResponse | EnvelopeError | ServiceError;

/**
 * Makes a `ServiceError` of whatever went wrong in a call through `HttpClient`. "No data" ends
 * the call without a value; a refused token ends its session.
 */
export function catchError(failure: Failure): Observable<never> {
  if ('summary' in failure) return throwError(() => failure);
  if (failure instanceof HttpErrorResponse) {
    const refused = failure.status === 403 ? tokenSentWith(failure) : undefined;
    return refused ? endSession(refused) : fail(titleOf(failure), 'Some Internal Error');
  }
  return failure.name === '405' ? EMPTY : fail('Error', textOf(failure));
}

/** The same for calls through `PlainHttpClient`, which belong to no session. */
export function catchPlainError(failure: Failure): Observable<never> {
  if ('summary' in failure) return throwError(() => failure);
  if (!(failure instanceof HttpErrorResponse)) return fail('Error', textOf(failure));
  const title = titleOf(failure);
  // Not the failure's own text: that names the address, and the address may hold a key.
  return fail(title, title === failure.statusText ? `${failure.status} ${title}` : '');
}

/** The same for the calls that lead to a session: a refusal goes back to the start. */
export function catchSignInError(failure: Failure): Observable<never> {
  const refused = failure instanceof HttpErrorResponse && failure.status === 403;
  if (!refused) return catchPlainError(failure);
  // There was no session to end, but somebody waits for an answer.
  leaveNotice();
  return endSession();
}

/** What a failure tells the user, of a call that hands failures on as they come. */
export function reasonOf(failure: unknown): string {
  const { message, detail } = failure as Partial<EnvelopeError & ServiceError>;
  return message ?? detail ?? '';
}

function endSession(...refused: Parameters<typeof terminateSession>): Observable<never> {
  terminateSession(...refused);
  return fail(SESSION_TIMED_OUT.summary, SESSION_TIMED_OUT.detail);
}

function fail(summary: string, detail?: string): Observable<never> {
  const error: ServiceError = { summary, detail: detail || 'Server Error', severiry: null };
  return throwError(() => error);
}

/** A program fault while the answer was read has a text too, but none for the user. */
function textOf(failure: EnvelopeError): string | undefined {
  return failure instanceof Error ? UNREADABLE : failure.message;
}

/** The status text; over HTTP/2 there is none, and the HTTP client makes up an "OK". */
function titleOf({ status, statusText }: HttpErrorResponse): string {
  if (status < 400) return 'Error';
  return /^(OK|Unknown Error)?$/.test(statusText) ? `Error ${status}` : statusText;
}
