import { Pipe, type PipeTransform } from '@angular/core';

import type { NumberText } from '../../../entity';

/** The icon of a charge in per cent, as a list of classes. */
@Pipe({ name: 'vehicleBattery' })
export class VehicleBatteryPipe implements PipeTransform {
  transform(charge: NumberText | null | undefined): string {
    const percent = parseInt(String(charge), 10);
    if (percent >= 91) return 'fa fa-battery-full text-success';
    if (percent >= 76) return 'fa fa-battery-three-quarters text-success';
    if (percent >= 32) return 'fa fa-battery-half text-success';
    if (percent >= 11) return 'fa fa-battery-quarter text-danger';
    return 'fa fa-battery-empty text-danger';
  }
}
