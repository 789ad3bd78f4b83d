import { Pipe, type PipeTransform } from '@angular/core';

import type { Id } from '../../../entity';

/** Whether a list has an entry for this device. */
@Pipe({ name: 'geofenceExist' })
export class GeofenceExistPipe implements PipeTransform {
  transform(
    deviceId: Id | null | undefined,
    list: readonly { deviceId?: Id }[] | null | undefined,
  ): boolean {
    return !!list?.some((entry) => String(entry.deviceId) === String(deviceId));
  }
}
