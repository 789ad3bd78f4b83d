import { HttpErrorResponse, HttpResponse } from '@angular/common/http';
import { Injectable } from '@angular/core';
import { Observable, throwError } from 'rxjs';

import { EnvelopeError, ServiceError, ServiceResponse, ZorMessages } from '../../../entity';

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
    return failure.status >= 400 ? serviceError(String(failure.status), 'Server Error') : failure;
  }
  return failure instanceof Error ? serviceError(failure.name, failure.message) : failure;
}

function serviceError(summary: string, detail: string): ServiceError {
  return { summary, detail, severiry: null };
}
