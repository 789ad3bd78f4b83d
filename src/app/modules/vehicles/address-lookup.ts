import { inject } from '@angular/core';
import { tap } from 'rxjs';

import type { LastLocation } from '../../entity';
import { DeviceManagerService } from '../backend/services';
import { latest } from '../ui-components';

/** Looks up where a position is and writes the address into it, for whoever shows it next. */
export function addressLookup() {
  const devices = inject(DeviceManagerService);
  return latest((last: LastLocation) => {
    const { latitude, longitude } = last;
    return devices.addressResolve([{ latitude, longitude }]).pipe(
      tap((answer) => {
        if (answer?.length) last.address = answer[0][`${latitude}_${longitude}`];
      }),
    );
  });
}
