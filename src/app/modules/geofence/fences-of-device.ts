import { EMPTY, type Observable, catchError, throwError } from 'rxjs';

import type { GeofenceRecord, Id } from '../../entity';
import type { DeviceManagerService } from '../backend/services';

/** The fences attached to a device, with failures as a screen's `latest()` wants them. */
export function fencesOfDevice(
  client: DeviceManagerService,
  deviceId: Id,
): Observable<GeofenceRecord[]> {
  return client.fetchGeofenceDetails(deviceId).pipe(
    // These failures come as they are: "no data" too, and others without a text for the user.
    catchError((failure: { name?: string }) =>
      failure.name === '405'
        ? EMPTY
        : throwError(() => ({
            summary: 'Error',
            detail: "The device's fences could not be loaded.",
          })),
    ),
  );
}
