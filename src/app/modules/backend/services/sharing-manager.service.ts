import type { HttpErrorResponse } from '@angular/common/http';
import { Injectable, inject } from '@angular/core';
import { type Observable, catchError, map, throwError } from 'rxjs';

import type { LastLocation, ServiceResponse } from '../../../entity';
import { BaseHttpService } from './base-http.service';
import { PlainHttpClient } from './plain-http-client';

@Injectable({ providedIn: 'root' })
export class SharingManagerService extends BaseHttpService {
  private readonly plainHttp = inject(PlainHttpClient);

  private readonly SHARE_DEVICE = `${this.BASE_URL}device/shareDetails`;
  private readonly SHARED_DEVICE = `${this.BASE_URL}vehicles/track`;

  /**
   * Where a shared vehicle is, for anybody who has the link. It yields whatever position came,
   * whatever the envelope says, and fails with the server's answer itself.
   */
  getLastLocation(linkToken: string): Observable<LastLocation | undefined> {
    return this.plainHttp
      .get<ServiceResponse<LastLocation> | null>(this.SHARED_DEVICE, {
        headers: { 'sharing-auth-token': linkToken },
      })
      .pipe(
        map((reply) => reply?.data),
        catchError((failure: HttpErrorResponse) => throwError(() => failure.error ?? failure)),
      );
  }

  shareDevice(details: object): Observable<unknown> {
    return this.send('POST', this.SHARE_DEVICE, details);
  }
}
