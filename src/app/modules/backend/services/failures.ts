import { HttpErrorResponse } from '@angular/common/http';
import { EMPTY, type Observable, throwError } from 'rxjs';

import type { EnvelopeError, ServiceError } from '../../../entity';
import { tokenSentWith } from '../../../utils';
import { UNREADABLE, textsIn } from './envelope';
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
    return refused ? endSession(refused) : fail('Error', textOf(failure));
  }
  return failure.name === '405' ? EMPTY : fail('Error', textOf(failure));
}

/** The same for calls through `PlainHttpClient`, which belong to no session. */
export function catchPlainError(failure: Failure): Observable<never> {
  return 'summary' in failure ? throwError(() => failure) : fail('Error', textOf(failure));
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
export function reasonOf(thrown: unknown): string {
  const failure = thrown as Failure;
  return 'summary' in failure ? failure.detail : textOf(failure);
}

function endSession(...refused: Parameters<typeof terminateSession>): Observable<never> {
  terminateSession(...refused);
  return fail(SESSION_TIMED_OUT.summary, SESSION_TIMED_OUT.detail);
}

function fail(summary: string, detail: string): Observable<never> {
  const error: ServiceError = { summary, detail, severiry: null };
  return throwError(() => error);
}

/**
 * The server's own text, else one of ours. What the HTTP client says names the address, and a fault
 * while the answer was read speaks to programmers.
 */
function textOf(failure: HttpErrorResponse | EnvelopeError): string {
  if (failure instanceof HttpErrorResponse) {
    if (failure.status < 400) return UNREADABLE;
    return textsIn(failure.error) || 'Some Internal Error';
  }
  return failure instanceof Error ? UNREADABLE : failure.message || 'Server Error';
}
