import { Pipe, PipeTransform } from '@angular/core';

import { NumberText } from '../../../entity';

/** Knots in, whole km/h out. */
@Pipe({ name: 'kontsToKmph' })
export class KontsToKmphPipe implements PipeTransform {
  transform(knots: NumberText): number {
    return Math.floor(parseFloat(String(knots)) * 1.852);
  }
}
