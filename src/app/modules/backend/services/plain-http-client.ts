import { HttpBackend, HttpClient } from '@angular/common/http';
import { Injectable, inject } from '@angular/core';

import { withPatience } from './patience';

/** An HTTP client whose requests carry no session token. */
@Injectable({ providedIn: 'root' })
export class PlainHttpClient extends HttpClient {
  constructor() {
    const backend = inject(HttpBackend);
    super({ handle: (request) => withPatience(request, (sent) => backend.handle(sent)) });
  }
}
