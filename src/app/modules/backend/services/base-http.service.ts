import { HttpClient } from '@angular/common/http';
import { inject } from '@angular/core';
import { type Observable, catchError, map } from 'rxjs';

import { environment } from '../../../../environments/environment';
import type { PaginationRequest, PaginationResponse, ServiceResponse } from '../../../entity';
import { extractData, listOf, pageOf, parse } from './envelope';
import { catchError as mapFailure } from './failures';
import { fill } from './fill';
import { type RequestKind, asKind } from './patience';

export type Method = 'GET' | 'POST' | 'PUT' | 'DELETE';

/**
 * The road of all requests. Clients keep their addresses as templates and call `send`; nothing
 * leaves before somebody subscribes.
 */
export abstract class BaseHttpService {
  static readonly parse = parse;
  static readonly extractData = extractData;
  static readonly catchError = mapFailure;

  protected readonly http = inject(HttpClient);
  protected readonly BASE_URL = environment.apiBaseUrl;

  /**
   * Sends a request with the window's token and hands on the data of the answer. The `kind` says
   * how long to wait for it, and what to tell the user if none comes.
   */
  protected send<T>(
    method: Method,
    url: string,
    body?: unknown,
    kind?: RequestKind,
  ): Observable<T> {
    return this.sendRaw<T>(method, url, body, kind).pipe(catchError(BaseHttpService.catchError));
  }

  /** The same for a list, which is one whatever the server sent for "nothing". */
  protected sendForList<T>(method: Method, url: string, body?: unknown): Observable<T[]> {
    return this.send(method, url, body, 'read').pipe(map((data) => listOf<T>(data)));
  }

  /** The same for one page of a list. */
  protected sendForPage<T>(
    method: Method,
    url: string,
    body?: unknown,
  ): Observable<PaginationResponse<T>> {
    return this.send<PaginationResponse<T> | null>(method, url, body, 'read').pipe(
      map((data) => pageOf(data)),
    );
  }

  /** Hands on failures as they come, "no data" too; here a refusal ends no session. */
  protected sendRaw<T>(
    method: Method,
    url: string,
    body?: unknown,
    kind: RequestKind = method === 'GET' ? 'read' : 'command',
  ): Observable<T> {
    return this.http
      .request<ServiceResponse<T>>(method, url, { body, context: asKind(kind) })
      .pipe(map((reply) => BaseHttpService.parse(reply)));
  }

  /** Reads a page of a list. The template has places for `p`, `ps` and, if need be, `st`. */
  protected fetchPage<T>(
    template: string,
    { page, pageSize, searchText }: PaginationRequest,
  ): Observable<PaginationResponse<T>> {
    return this.sendForPage('GET', fill(template, { p: page, ps: pageSize, st: searchText || '' }));
  }
}
