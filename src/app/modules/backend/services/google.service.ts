import { Injectable, inject } from '@angular/core';
import { type Observable, catchError, delay } from 'rxjs';

import { environment } from '../../../../environments/environment';
import type { GeoLocationGoogle, GeoPoint } from '../../../entity';
import { catchPlainError } from './failures';
import { fill } from './fill';
import { PlainHttpClient } from './plain-http-client';

const { geocodingBase, geocodingKey } = environment.maps;

/** Addresses of points, from the maps platform. */
@Injectable({ providedIn: 'root' })
export class GoogleService {
  private readonly plainHttp = inject(PlainHttpClient);

  private readonly REVERSE_GEO_API = `${geocodingBase}maps/api/geocode/json?latlng={latitude},{longitude}`;
  private readonly GOOGLE_KEY = `&key=${geocodingKey}`;

  /** Waits half a second with the answer, for the sake of tables that ask for many. */
  getAddress(point: GeoPoint): Observable<GeoLocationGoogle> {
    return this.reverseGeocode(point).pipe(delay(500));
  }

  reverseGeocode({ latitude, longitude }: GeoPoint): Observable<GeoLocationGoogle> {
    return this.plainHttp
      .get<GeoLocationGoogle>(fill(this.REVERSE_GEO_API, { latitude, longitude }) + this.GOOGLE_KEY)
      .pipe(catchError(catchPlainError));
  }
}
