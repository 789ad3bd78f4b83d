import { inject, Pipe, type PipeTransform } from '@angular/core';
import { catchError, map, type Observable, of, retry } from 'rxjs';

import type { GeoPoint } from '../../../entity';
import { GoogleService } from '../../backend/services';

const RETRIES = 5;

/** The address of a point, for the `async` pipe; its coordinates when no address can be had. */
@Pipe({ name: 'googleAddress' })
export class GoogleAddressPipe implements PipeTransform {
  private readonly google = inject(GoogleService);

  transform(point: Partial<GeoPoint> | null | undefined): Observable<string> | null {
    const { latitude, longitude } = point ?? {};
    if (!Number(latitude) || !Number(longitude)) return null;
    return this.google.getAddress({ latitude: latitude!, longitude: longitude! }).pipe(
      // An answer without results throws here, and counts as a failed attempt.
      map(({ results }) => results[0].formatted_address),
      retry(RETRIES),
      catchError(() => of(`${latitude}°, ${longitude}°`)),
    );
  }
}
