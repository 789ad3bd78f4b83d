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

function readable(failure: unknown): unknown {
  if (failure instanceof HttpErrorResponse) {
    if (failure.status < 400) return failure;
    return { summary: String(failure.status), detail: 'Server Error' } satisfies ServiceError;
  }
  if (!(failure instanceof Error)) return failure;
  return { summary: failure.name, detail: failure.message } satisfies ServiceError;
}
