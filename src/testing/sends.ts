import { HttpTestingController } from '@angular/common/http/testing';
import type { Type } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import type { Observable } from 'rxjs';

import { environment } from '../environments/environment';
import { provideRestTesting } from './rest';

/**
 * What the servers must receive, field for field and in order; "api" and "iam" stand for their
 * addresses. A body that is left out means that none is sent.
 */
export type Row<Client> = [
  call: (client: Client) => Observable<unknown>,
  request: string,
  body?: unknown,
];

/** One test for each row: the call sends just this request, with just these headers. */
export function sends<Client>(
  client: Type<Client>,
  rows: Row<Client>[],
  headers: Record<string, string> = { 'auth-token': 'T' },
) {
  describe(client.name, () => {
    beforeEach(() => {
      localStorage.setItem('auth-token', 'T');
      TestBed.configureTestingModule({ providers: provideRestTesting() });
    });

    it.each(rows)('%s sends %s', (call, request, body) => {
      call(TestBed.inject(client)).subscribe({ error: () => undefined });
      const { request: sent } = TestBed.inject(HttpTestingController).expectOne(() => true);
      const url = sent.urlWithParams
        .replace(environment.apiBaseUrl, 'api ')
        .replace(environment.iamBaseUrl, 'iam ');
      expect(`${sent.method} ${url}`).toBe(request);
      expect(JSON.stringify(sent.body ?? undefined)).toBe(JSON.stringify(body));
      const sentHeaders = sent.headers.keys().map((key) => [key, sent.headers.get(key)]);
      expect(Object.fromEntries(sentHeaders)).toEqual(headers);
    });
  });
}
