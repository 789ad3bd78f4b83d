/*
 * Sets up the chain that each `HttpClient` request passes from top to bottom, and its answer from
 * bottom to top.
 */
import { provideHttpClient, withInterceptors } from '@angular/common/http';
import { type EnvironmentProviders, inject } from '@angular/core';

import { Commands, ReqInterceptorService } from '../../../utils';
import { isCommand, withPatience } from './patience';
import { readServerTime } from './read-server-time';

/** `HttpClient` with the session token in every request; `PlainHttpClient` goes without. */
export function provideRestLayer(): EnvironmentProviders {
  return provideHttpClient(
    withInterceptors([
      (request, next) => inject(ReqInterceptorService).intercept(request, next),
      (request, next) => {
        // `withPatience` stands further in, so a command that ran out of time reaches `Commands`
        // as a failure too.
        const answers = next(request);
        return isCommand(request) ? inject(Commands).follow(answers) : answers;
      },
      withPatience,
      readServerTime,
    ]),
  );
}
