import { inject } from '@angular/core';
import { map } from 'rxjs';

import type { LastLocation } from '../../entity';
import { toNumber } from '../../utils';
import { DeviceManagerService, refused } from '../backend/services';
import { latest } from '../ui-components/latest/latest';

/** What was looked up, by place: the records that hold the positions are read anew. */
const addresses = new Map<string, string | undefined>();
const placeOf = ({ latitude, longitude }: LastLocation) => `${latitude}_${longitude}`;

/** As far as it was looked up. */
export const addressOf = (last: LastLocation) => addresses.get(placeOf(last));

/** Looks up where a position is. The answer is the position, now with its address. */
export function addressLookup() {
  const devices = inject(DeviceManagerService);
  return latest((last: LastLocation) => {
    const { latitude, longitude } = last;
    // Devices that see no satellite report a latitude of 0: no address in the sea is theirs.
    if (!toNumber(latitude)) return refused('This vehicle has not sent a position yet.');
    return devices.addressResolve([{ latitude, longitude }]).pipe(
      map((answer) => {
        if (answer?.length) last.address = answer[0][placeOf(last)];
        addresses.set(placeOf(last), last.address);
        return last;
      }),
    );
  });
}
