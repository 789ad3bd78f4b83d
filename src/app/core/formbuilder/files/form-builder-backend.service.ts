import { HttpBackend, HttpClient } from '@angular/common/http';
import { ErrorHandler, inject, Injectable } from '@angular/core';
import { catchError, map, NEVER, Observable } from 'rxjs';

import { MasterDataItem } from '../../../entity';
import { Form } from '../form';
import { Config } from './config';
import { HttpUtilService } from './http-util.service';

/**
 * Reads our own data files. A file that can't be read is reported to the error handler; the
 * subscriber then hears nothing.
 */
@Injectable({ providedIn: 'root' })
export class FormBuilderBackendService extends HttpUtilService {
  // Straight to the backend: no session token travels with a request for a static file.
  private readonly http = new HttpClient(inject(HttpBackend));
  private readonly errorHandler = inject(ErrorHandler);
  private readonly baseUrl = inject(Config).configBaseUrl;

  fetchFormConfig(formName: string): Observable<Form> {
    return this.load(`forms/${encodeURIComponent(formName)}.json`);
  }

  fetchMasterData(masterData: string): Observable<MasterDataItem[]> {
    return this.load(`master_data/${encodeURIComponent(masterData)}.json`);
  }

  private load<T>(file: string): Observable<T> {
    return this.http.get(this.baseUrl + file, { observe: 'response', responseType: 'text' }).pipe(
      map((response) => this.parseJson<T>(response).data),
      catchError((failure) => this.catch(failure)),
      catchError((error) => {
        this.errorHandler.handleError(error);
        return NEVER;
      }),
    );
  }
}
