import { inject } from '@angular/core';
import { map } from 'rxjs';

import type { LastLocation } from '../../entity';
import { toNumber } from '../../utils';
import { DeviceManagerService, refused } from '../backend/services';
import { latest } from '../ui-components/latest/latest';

/** Looks up where a position is. The answer is the position, now with its address. */
export function addressLookup() {
  const devices = inject(DeviceManagerService);
  return latest((last: LastLocation) => {
    const { latitude, longitude } = last;
    // Devices that see no satellite report a latitude of 0: no address in the sea is theirs.
    if (!toNumber(latitude)) return refused('This vehicle has not sent a position yet.');
    return devices.addressResolve([{ latitude, longitude }]).pipe(
      map((answer) => {
        if (answer?.length) last.address = answer[0][`${latitude}_${longitude}`];
        return last;
      }),
    );
  });
}
