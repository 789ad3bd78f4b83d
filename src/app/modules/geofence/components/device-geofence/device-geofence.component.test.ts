/*
 * Checks how fences are attached to a device and taken off, against answered requests instead of a
 * server. Each test opens the component for device 5 and answers its two reads, the catalogue of
 * fences and those attached to the device. It then compares the rows and options on the page with
 * what those answers allow.
 */
import { ErrorHandler } from '@angular/core';
import { TestBed } from '@angular/core/testing';

import { answer, enter, press, provideRestTesting, refuse } from '../../../../../testing';
import { DeviceGeofenceComponent } from './device-geofence.component';

/**
 * One id is a number and the other a string, so the tests cover both forms.
 */
const CATALOGUE = {
  code: 200,
  data: {
    records: [
      { geofenceid: 17, name: 'Depot' },
      { geofenceid: '42', name: 'School' },
    ],
  },
};

const handleError = vi.fn();

async function open() {
  TestBed.configureTestingModule({
    providers: [provideRestTesting(), { provide: ErrorHandler, useValue: { handleError } }],
  });
  // The device id is set before whenStable, so the first rendering already has it.
  const fixture = TestBed.createComponent(DeviceGeofenceComponent);
  fixture.componentRef.setInput('deviceId', 5);
  await fixture.whenStable();
  const element: HTMLElement = fixture.nativeElement;
  return {
    fixture,
    options: () => [...element.querySelectorAll('option')].map(({ textContent }) => textContent),
    rows: () => [...element.querySelectorAll('.name')].map(({ textContent }) => textContent),
  };
}

it('attaches a fence to the device and takes it off again', async () => {
  const { fixture, options, rows } = await open();
  answer(CATALOGUE, 'geofences?');
  // A 405 in the body counts as "nothing attached": no rows appear, and both fences are on offer.
  answer({ code: 405 }, 'devices/5/geofences');
  await fixture.whenStable();
  expect([rows(), options()]).toEqual([[], ['Select a Fence', 'Depot', 'School']]);

  await enter(fixture, 'Fence', '42');
  await press(fixture, 'Add');
  expect(answer({ code: 200 }).body).toEqual({ geofenceid: ['42'], description: '', status: 'A' });
  // Adding makes the component read both lists again, so both need a new answer.
  answer(CATALOGUE, 'geofences?');
  // The id is the number 42 here and the string '42' in the catalogue. School must still leave the
  // options, so the two have to be matched regardless of type.
  answer({ code: 200, data: [{ geofenceid: 42, name: 'School' }] }, 'devices/5/geofences');
  await fixture.whenStable();
  expect([rows(), options()]).toEqual([['School'], ['Select a Fence', 'Depot']]);

  await press(fixture, 'Remove School');
  // The removal has to be confirmed before the DELETE is expected.
  await press(fixture, 'Yes');
  expect(answer({ code: 200 })).toMatchObject({ method: 'DELETE', body: null });
});

it('offers nothing while it is unknown what is attached', async () => {
  const { fixture, options } = await open();
  answer(CATALOGUE, 'geofences?');
  refuse(403, 'Refused', 'devices/5/geofences');
  await fixture.whenStable();
  // Not even the placeholder is there, unlike with an empty list.
  expect(options()).toEqual([]);
  // Without this text the global handler would be silent.
  expect(handleError).toHaveBeenCalledWith(
    expect.objectContaining({ detail: "The device's fences could not be loaded." }),
  );
  await press(fixture, 'Try again');
  answer({ code: 200, data: [] }, 'devices/5/geofences');
  await fixture.whenStable();
  // The placeholder and the two fences of the catalogue, which was answered only once.
  expect(options()).toHaveLength(3);
});
