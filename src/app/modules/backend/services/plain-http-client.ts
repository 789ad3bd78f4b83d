/*
 * Hands requests straight to `HttpBackend`, past the interceptors of `HttpClient`, so the time
 * limit and the server clock have to be wired in by hand here.
 */
import { HttpBackend, HttpClient, type HttpHandlerFn } from '@angular/common/http';
import { Injectable, inject } from '@angular/core';

import { withPatience } from './patience';
import { readServerTime } from './read-server-time';

/** An HTTP client whose requests carry no session token. */
@Injectable({ providedIn: 'root' })
export class PlainHttpClient extends HttpClient {
  constructor() {
    const backend = inject(HttpBackend);
    const send: HttpHandlerFn = (request) => backend.handle(request);
    super({
      handle: (request) => withPatience(request, (sent) => readServerTime(sent, send)),
    });
  }
}
