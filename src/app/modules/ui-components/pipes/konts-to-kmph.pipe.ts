/*
 * Leaves the conversion to knotsToKmh and rounds its result.
 */
import { Pipe, type PipeTransform } from '@angular/core';

import type { NumberText } from '../../../entity';
import { knotsToKmh } from '../../../utils';

/** Knots in, whole km/h out. */
@Pipe({ name: 'kontsToKmph' })
export class KontsToKmphPipe implements PipeTransform {
  transform(knots: NumberText): number {
    // Downwards, also below zero: about -1.85 becomes -2.
    return Math.floor(knotsToKmh(knots));
  }
}
