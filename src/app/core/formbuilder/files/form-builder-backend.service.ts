import { ErrorHandler, inject, Injectable } from '@angular/core';
import { catchError, map, NEVER, type Observable } from 'rxjs';

import type { MasterDataItem } from '../../../entity';
import { fill, PlainHttpClient } from '../../../modules/backend/services';
import type { Form } from '../form';
import { Config } from './config';
import { HttpUtilService } from './http-util.service';

/**
 * Reads our own data files. A file that can't be read is reported to the error handler; the
 * subscriber then hears nothing.
 */
@Injectable({ providedIn: 'root' })
export class FormBuilderBackendService extends HttpUtilService {
  private readonly http = inject(PlainHttpClient);
  private readonly errorHandler = inject(ErrorHandler);
  private readonly baseUrl = inject(Config).configBaseUrl;

  private readonly FETCH_FORM_CONFIG = `${this.baseUrl}forms/{formName}.json`;
  private readonly FETCH_FORM_DATA = `${this.baseUrl}master_data/{masterData}.json`;

  fetchFormConfig(formName: string): Observable<Form> {
    return this.load(fill(this.FETCH_FORM_CONFIG, { formName }));
  }

  fetchMasterData(masterData: string): Observable<MasterDataItem[]> {
    return this.load(fill(this.FETCH_FORM_DATA, { masterData }));
  }

  private load<T>(address: string): Observable<T> {
    return this.http.get(address, { observe: 'response', responseType: 'text' }).pipe(
      map((response) => this.parseJson<T>(response).data),
      catchError((failure) => this.catch(failure)),
      catchError((error) => {
        this.errorHandler.handleError(error);
        return NEVER;
      }),
    );
  }
}
