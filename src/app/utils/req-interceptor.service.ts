import {
  HttpErrorResponse,
  type HttpEvent,
  type HttpHandlerFn,
  type HttpRequest,
} from '@angular/common/http';
import { Injectable, inject } from '@angular/core';
import { type Observable, catchError, throwError } from 'rxjs';

import { environment } from '../../environments/environment';
import { SESSION_KEY } from './cookie-helper.service';
import { SignedInSession, type StoredToken } from './signed-in-session';

const sentTokens = new WeakMap<object, StoredToken>();

/** The token that a failed request carried; none if it didn't go to a server of ours. */
export function tokenSentWith(failure: object): StoredToken | undefined {
  return sentTokens.get(failure);
}

/** Whether an address belongs to the identity service or the API. */
export function isOwnServer(url: string): boolean {
  return [environment.iamBaseUrl, environment.apiBaseUrl].some((base) => url.startsWith(base));
}

/**
 * Sends the window's token, and in the phone build the application id, with every request. What a
 * session asked for is answered to nobody once it has ended.
 */
@Injectable({ providedIn: 'root' })
export class ReqInterceptorService {
  private readonly session = inject(SignedInSession);

  intercept(request: HttpRequest<unknown>, next: HttpHandlerFn): Observable<HttpEvent<unknown>> {
    const { token } = this.session;
    const setHeaders: Record<string, string> = { [SESSION_KEY]: token.value };
    if (environment.build === 'app') setHeaders['appId'] = environment.appId;

    const holdsSessions = isOwnServer(request.url);
    return this.session.only(next(request.clone({ setHeaders }))).pipe(
      catchError((failure: unknown) => {
        if (holdsSessions && failure instanceof HttpErrorResponse) {
          const isReplaced = token.value !== this.session.token.value;
          // The same user has signed in anew meanwhile.
          if (failure.status === 403 && isReplaced) return this.intercept(request, next);
          // A refusal may only end the session whose token was refused, and by the time it arrives
          // the store may hold another one.
          sentTokens.set(failure, token);
        }
        return throwError(() => failure);
      }),
    );
  }

  getCookie(): string {
    return this.session.token.value;
  }
}
