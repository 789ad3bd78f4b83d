import { type ComponentFixture, TestBed } from '@angular/core/testing';

import { answer, enter, press, provideRestTesting } from '../../../../../testing';
import type { ServiceResponse } from '../../../../entity';
import { UserService } from '../../../../utils';
import { VehicleAlertComponent } from './vehicle-alert.component';

const SETTINGS = 'devices/5/alert';

/** Presses "Update" and answers with what is stored by then. */
async function save(fixture: ComponentFixture<unknown>, now: Partial<ServiceResponse>) {
  await press(fixture, 'Update');
  answer(now, SETTINGS);
  answer({ code: 200, data: [{ vehicleId: 2, deviceId: 5 }] }, 'vehicles/2');
}

async function open() {
  TestBed.configureTestingModule({ providers: provideRestTesting() });
  TestBed.inject(UserService).setUserRoles(['LOCATION_ALERT']);
  const fixture = TestBed.createComponent(VehicleAlertComponent);
  fixture.componentRef.setInput('vehicle', { vehicleId: 2, deviceId: 5 });
  await fixture.whenStable();
  const card: HTMLElement = fixture.nativeElement;
  const named = (selector: string, name: string) =>
    [...card.querySelectorAll<HTMLElement>(selector)].find(
      ({ textContent }) => textContent?.trim() === name,
    );
  return {
    fixture,
    card,
    update: () => named('button', 'Update') as HTMLButtonElement | undefined,
    flip: async (name: string) => {
      const row = named('.setting > span', name)!.parentElement!;
      row.querySelector<HTMLInputElement>('[role="switch"]')!.click();
      await fixture.whenStable();
    },
  };
}

it('creates the settings of a device once, then changes them', async () => {
  const { fixture, update, flip } = await open();
  answer({ code: 405 }, SETTINGS);
  await fixture.whenStable();
  expect(update()!.disabled).toBe(true);
  await flip('Speed (KM/h)');
  await enter(fixture, 'Speed (KM/h), limit', '49');
  expect(update()!.disabled).toBe(true);
  await enter(fixture, 'Speed (KM/h), limit', '72.5');

  await save(fixture, { code: 405 });
  answer({ code: 500 }, SETTINGS);
  await fixture.whenStable();
  expect(update()!.disabled, 'the edits are still there to be saved').toBe(false);

  await save(fixture, { code: 405 });
  const { method, body } = answer({ code: 200 }, SETTINGS);
  expect([method, JSON.stringify(body)]).toEqual([
    'POST',
    '{"notificationType":"NO_ALERT","notifyDeviceDisconnect":false,"notifyGeofence":false,' +
      '"notifySos":false,"notifySpeed":true,"notifyIgnition":false,"notifyLocation":false,' +
      '"notifyEta":false,"speedLimit":72.5,"locationUpdateLimit":15}',
  ]);
  await fixture.whenStable();
  answer({ code: 200, data: { records: [{ ...(body as object), id: 3 }] } }, SETTINGS);

  // Another manager has set two others by now.
  const others = { id: 3, speedLimit: 90, notifySos: true };
  await flip('Geofence');
  await save(fixture, { code: 200, data: { records: [{ ...(body as object), ...others }] } });
  expect(answer({ code: 200 }, `${SETTINGS}/3`)).toMatchObject({
    method: 'PUT',
    body: { ...others, notifyGeofence: true },
  });
});

it('looks at a stored limit when a channel is chosen, and wants an interval', async () => {
  const { fixture, card, update, flip } = await open();
  const stored = { id: 3, notificationType: 'SMS', speedLimit: 30, locationUpdateLimit: null };
  answer({ code: 200, data: { records: [stored] } }, SETTINGS);
  await fixture.whenStable();
  await flip('Location Update');
  expect(update()!.disabled, 'stored limits count as they are').toBe(false);
  await enter(fixture, 'Location Update, limit', '90');
  expect(card.textContent).toContain('between 10 mins and 60 mins');
  expect(update()!.disabled).toBe(false);
  await enter(fixture, 'Location Update, limit', '');
  expect(update()!.disabled).toBe(true);
  await enter(fixture, 'Location Update, limit', '20');
  await enter(fixture, 'Get alerts on', 'PUSH');
  expect(card.textContent).toContain('between 50KM/h and 150KM/h');
  expect(update()!.disabled).toBe(true);
});
