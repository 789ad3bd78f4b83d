import { DestroyRef, type Signal, effect, inject, signal } from '@angular/core';
import { Subscription } from 'rxjs';

import type { LastLocation } from '../../../../entity';
import { DeviceManagerService } from '../../../backend/services';

/** A vehicle in a town passes a street or two meanwhile. */
const EVERY_MS = 20_000;

/** Where a followed vehicle is, in words; empty while that isn't known. */
export function addressOf(position: Signal<LastLocation | undefined>): Signal<string> {
  const devices = inject(DeviceManagerService);
  const address = signal('');
  let asked = { key: '', at: 0 };
  let request = Subscription.EMPTY;

  effect(() => {
    const { latitude, longitude } = position() ?? {};
    const key = `${latitude}_${longitude}`;
    if (!latitude || !longitude || key === asked.key || Date.now() < asked.at + EVERY_MS) return;
    asked = { key, at: Date.now() };
    request.unsubscribe();
    request = devices.addressResolve([{ latitude, longitude }]).subscribe({
      next: (answer) => address.set(answer?.[0]?.[key] ?? ''),
      // The user didn't ask, so there is nothing to report.
      error: () => address.set(''),
    });
  });
  inject(DestroyRef).onDestroy(() => request.unsubscribe());
  return address;
}
