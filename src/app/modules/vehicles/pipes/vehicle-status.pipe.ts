/*
 * Lets templates pass a last position, null and undefined included, to listStatus, and runs again
 * only for another reference.
 */
import { Pipe, type PipeTransform } from '@angular/core';

import type { LastLocation } from '../../../entity';
import { type VehicleStatusKey, listStatus } from '../../tracker/vehicle-state';

@Pipe({ name: 'vehicleStatus' })
export class VehicleStatusPipe implements PipeTransform {
  transform(last: LastLocation | null | undefined): VehicleStatusKey {
    return listStatus(last);
  }
}
