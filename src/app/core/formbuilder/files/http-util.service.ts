import { HttpErrorResponse, type HttpResponse } from '@angular/common/http';
import { Injectable } from '@angular/core';
import { type Observable, throwError } from 'rxjs';

import {
  type EnvelopeError,
  type ServiceError,
  type ServiceResponse,
  ZorMessages,
} from '../../../entity';

@Injectable({ providedIn: 'root' })
export class HttpUtilService {
  /** The whole envelope. Throws an `EnvelopeError` when its code lies between 400 and 599. */
  parseJson<T>(response: HttpResponse<string>): ServiceResponse<T> {
    const envelope: ServiceResponse<T> = JSON.parse(response.body ?? '');
    const code = Number(envelope.code);
    if (code >= 400 && code <= 599) {
      const error: EnvelopeError = {
        name: String(code),
        message: envelope.message || ZorMessages[code],
      };
      throw error;
    }
    return envelope;
  }

  catch(failure: unknown): Observable<never> {
    return throwError(() => readable(failure));
  }
}

/** What the HTTP client or the JSON reader say is nothing for users. */
function readable(failure: unknown): unknown {
  const isTheirs = failure instanceof HttpErrorResponse || failure instanceof Error;
  return isTheirs ? ({ summary: 'Error', detail: 'Server Error' } satisfies ServiceError) : failure;
}
