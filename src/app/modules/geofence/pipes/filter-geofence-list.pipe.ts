import { Pipe, type PipeTransform } from '@angular/core';

import type { GeofenceRecord, Id } from '../../../entity';

export interface FenceOption {
  label: string;
  value: Id;
}

/** Leaves out the fences that are attached already. Ids come as numbers and as text. */
@Pipe({ name: 'filterGeofenceList' })
export class FilterGeofenceListPipe implements PipeTransform {
  transform(options: FenceOption[] | undefined, attached: readonly GeofenceRecord[]) {
    const taken = new Set(attached.map(({ geofenceid }) => Number(geofenceid)));
    return (options ?? []).filter(({ value }) => !taken.has(parseInt(String(value), 10)));
  }
}
