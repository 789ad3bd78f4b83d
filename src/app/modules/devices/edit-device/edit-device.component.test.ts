/*
 * Tests the edit form against a backend whose answers are given by hand. `open` builds the form
 * for device 7 and answers its first read. `save` presses "Update" and answers a second read,
 * which the form makes before it sends anything; the test then answers or refuses the update
 * itself. The order matters, because an answer needs a request that is already waiting.
 */
import { type ComponentFixture, TestBed } from '@angular/core/testing';

import { answer, enter, press, provideRestTesting, refuse } from '../../../../testing';
import type { DeviceRecord } from '../../../entity';
import { NotificationUtilService } from '../../../utils';
import { DeviceMessageBrokerService } from '../device-message-broker.service';
import { EditDeviceComponent } from './edit-device.component';

// As a service may well send it: the protocol stands before the type.
const STORED: DeviceRecord = {
  deviceId: 7,
  model: 'teltonika',
  equipmentType: 'bus',
  name: 'Tracker 7',
  imei: '864513193439296',
  vendorName: 'airtel',
  simNumber: '8991',
  mobileNumber: '+1-9920000000',
  installationDate: Date.UTC(2019, 2, 5, 7),
  metaData: '{"RedBus":"on"}',
};

/**
 * `fields` wins over `device`, so a test can change a single field of STORED. The id is handed
 * over before the component is created, which looks for it at once.
 */
async function open(device: object, fields: Partial<DeviceRecord> = {}) {
  TestBed.configureTestingModule({ providers: provideRestTesting() });
  TestBed.inject(DeviceMessageBrokerService).setEditDevice(7);
  const fixture = TestBed.createComponent(EditDeviceComponent);
  answer({ code: 200, data: [{ ...device, ...fields }] }, 'devices/7');
  // Until the answer has been drawn there are no fields to fill in.
  await fixture.whenStable();
  return fixture;
}

/** Presses "Update" and answers with the record as it is by then. */
async function save(fixture: ComponentFixture<unknown>, now: object = STORED) {
  // This sends the second read, not yet the update. `now` may differ from what the form was opened
  // with, as if somebody had saved in between.
  await press(fixture, 'Update');
  answer({ code: 200, data: [now] }, 'devices/7');
}

/**
 * Looked up at each call, so a test sees the button as it is at that moment.
 */
const update = (fixture: ComponentFixture<unknown>) =>
  fixture.nativeElement.querySelector('[type="submit"]') as HTMLButtonElement;

// Only the name was edited. The type and the SIM number must therefore come from the second read,
// 'truck' and '8992', and not from the first, 'bus' and '8991'.
it('sends a record back as it was read, but for what was changed', async () => {
  const fixture = await open(STORED);
  expect(update(fixture).disabled, 'nothing has changed').toBe(true);
  await enter(fixture, 'Device Name', 'Tracker 8');
  // Somebody else has put it into a truck meanwhile, with another card.
  const now = { equipmentType: 'truck', simNumber: '8992', metaData: '{"RedBus":"off"}' };
  // The date comes as a text this time, yet the body must hold it as a number.
  await save(fixture, { ...STORED, ...now, installationDate: `${STORED.installationDate}` });
  const { body } = answer({ code: 400, errorMessages: ['Tracker 8 is taken'] });
  // Comparing texts checks the order of the keys as well, which `toEqual` would ignore.
  // `postLastLocation` is 'redBus' although the mark says 'off': `partnerIn` looks for the key and
  // not at its value.
  expect(JSON.stringify(body)).toBe(
    JSON.stringify({
      name: 'Tracker 8',
      description: '',
      equipmentType: 'truck',
      model: 'teltonika',
      vendorName: 'airtel',
      simNumber: '8992',
      code: '+1',
      mobileNumber: '+1-9920000000',
      imei: '864513193439296',
      installationDate: Date.UTC(2019, 2, 5, 7),
      postLastLocation: 'redBus',
      deviceId: 7,
      status: 'A',
      metaData: '{"RedBus":"off"}',
    }),
  );
});

it('sends nothing once the record has gone', async () => {
  const fixture = await open(STORED);
  await enter(fixture, 'Device Name', 'Tracker 8');
  await press(fixture, 'Update');
  // Answers the second read, not an update.
  answer({ code: 405 });
  // `answer` throws if no request is waiting, which proves that no update went out.
  expect(() => answer({})).toThrow('found none');
});

it('says why an update failed', async () => {
  const fixture = await open(STORED);
  const toasts: unknown[] = [];
  TestBed.inject(NotificationUtilService)._message.subscribe((toast) => toasts.push(toast));
  // '12' satisfies the form, which takes 1 to 18 digits, so the refusal has to come from the
  // backend.
  await enter(fixture, 'IMEI Number', '12');
  await save(fixture);
  answer({ code: 400, errorMessages: ['The IMEI 12 is taken'] });
  await save(fixture);
  // Status 0 means that no response arrived. The update may still have been carried out, hence the
  // different message.
  refuse(0);
  await fixture.whenStable();
  const alert = { severity: 'info', summary: 'Alert' };
  expect(toasts).toEqual([
    { ...alert, detail: 'The IMEI 12 is taken' },
    { ...alert, detail: expect.stringContaining('unknown whether this was done') },
  ]);
  // Neither failure locks the form: the change is still there and can be sent again.
  expect(update(fixture).disabled).toBe(false);
});

it('a phone speaks no protocol; another type needs one again', async () => {
  const fixture = await open(STORED, { equipmentType: 'mobile' });
  // Found by position, as the second drop-down; another one placed before it would shift the
  // count.
  const protocol = [...fixture.nativeElement.querySelectorAll('select')][1] as HTMLSelectElement;
  // The record still holds 'teltonika', but for a phone the form drops it.
  expect([protocol.disabled, protocol.value]).toEqual([true, '']);
  await enter(fixture, 'Device Name', 'Phone');
  expect(update(fixture).disabled).toBe(false);
  await enter(fixture, 'Device Type', 'truck');
  // Enabled again, the protocol is empty and required, so the form is invalid until one is chosen.
  expect([protocol.disabled, update(fixture).disabled]).toEqual([false, true]);
});

it('asks for a vendor where the record has none', async () => {
  const fixture = await open({ ...STORED, vendorName: null });
  const vendor = [...fixture.nativeElement.querySelectorAll('select')][2] as HTMLSelectElement;
  // The placeholder has to be the selected option. Were the first vendor selected instead, it
  // could be saved without anybody having chosen it.
  expect(vendor.selectedOptions[0]?.text).toBe('Select');
});

// DEVICE_FORM wants a plus, one to four digits and a dash. The first number has no plus, the
// second no dash after its code, so both block the update even though the name has changed.
it.each(['9920000000', '+919920000000'])('waits for the country code of %s', async (stored) => {
  const fixture = await open(STORED, { mobileNumber: stored });
  await enter(fixture, 'Device Name', 'Tracker 8');
  expect(update(fixture).disabled).toBe(true);
  await enter(fixture, 'Mobile Number', '(992)-000-0000');
  await enter(fixture, 'Country code', '+91');
  await save(fixture, { ...STORED, mobileNumber: stored });
  // The brackets and dashes of the typed number are gone: '+91' and '(992)-000-0000' make
  // '+91-9920000000'.
  expect(answer({ code: 200 }).body).toMatchObject({ code: '+91', mobileNumber: '+91-9920000000' });
});

// 'null' parses but is no object, and '{' doesn't parse at all; `partnerIn` throws for both.
it.each([{ metaData: 'null' }, { metaData: '{' }])(
  'leaves a record alone whose extra data are $metaData',
  async (fields) => {
    const fixture = await open(STORED, fields);
    expect(fixture.nativeElement.textContent).toContain('No Data');
  },
);

it('without a device to edit there is nothing to ask for; after a failure another try', async () => {
  TestBed.configureTestingModule({ providers: provideRestTesting() });
  const empty = TestBed.createComponent(EditDeviceComponent);
  await empty.whenStable();
  expect(empty.nativeElement.textContent).toContain('No Data');
  expect(() => answer({})).toThrow('found none');

  // The first component found no id to take; the second is created after one was given.
  TestBed.inject(DeviceMessageBrokerService).setEditDevice(7);
  const fixture = TestBed.createComponent(EditDeviceComponent);
  refuse(500);
  await fixture.whenStable();
  expect(fixture.nativeElement.textContent).not.toContain('No Data');
  // No id is handed over again, so the form must have kept the one it took for its first try.
  await press(fixture, 'Try again');
  answer({ code: 200, data: [STORED] });
  await fixture.whenStable();
  expect(update(fixture)).toBeTruthy();
});
