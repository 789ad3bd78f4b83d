import type { HttpRequest } from '@angular/common/http';
import {
  HttpTestingController,
  provideHttpClientTesting,
  type TestRequest,
} from '@angular/common/http/testing';
import type { EnvironmentProviders, Provider } from '@angular/core';
import { TestBed } from '@angular/core/testing';

import type { ServiceResponse } from '../app/entity';
import { provideRestLayer } from '../app/modules/backend/services';

/** The REST layer as it is, with the test in the place of the servers: see `answer`. */
export function provideRestTesting(): (Provider | EnvironmentProviders)[] {
  return [provideRestLayer(), provideHttpClientTesting()];
}

/**
 * Replies to the open request with an envelope. Where several are open, `address` is a part of
 * the address of the one meant. Returns what was sent.
 */
export function answer(envelope: Partial<ServiceResponse>, address?: string): HttpRequest<unknown> {
  const open = openRequest(address);
  open.flush(envelope);
  return open.request;
}

/** Replies with an HTTP status and no envelope; 0 stands for a server that can't be reached. */
export function refuse(status: number, statusText = 'Refused', address?: string): void {
  const open = openRequest(address);
  if (status) open.flush(null, { status, statusText });
  else open.error(new ProgressEvent('error'));
}

function openRequest(address = ''): TestRequest {
  const requests = TestBed.inject(HttpTestingController)
    .match(({ urlWithParams }) => urlWithParams.includes(address))
    .filter(({ cancelled }) => !cancelled);
  if (requests.length !== 1) {
    const found = requests.map(({ request }) => `${request.method} ${request.urlWithParams}`);
    throw new Error(`Wanted one open request "${address}", found ${found.join(', ') || 'none'}`);
  }
  return requests[0];
}
