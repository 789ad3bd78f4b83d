/*
 * Takes the component through loading, removing and adding with scripted server answers. It first
 * lets the attached fences fail and then succeed, and afterwards lets both commands fail, to see
 * that the lists and the chosen fence follow what the server reports next.
 */
import { ErrorHandler } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { By } from '@angular/platform-browser';

import { answer, press, provideRestTesting, refuse } from '../../../../testing';
import { AttachmentsComponent } from '../../ui-components';
import { DeviceGeofenceComponent } from './device-geofence.component';

it('offers nothing while it is unknown what is attached', async () => {
  const handleError = vi.fn();
  TestBed.configureTestingModule({
    providers: [provideRestTesting(), { provide: ErrorHandler, useValue: { handleError } }],
  });
  const fixture = TestBed.createComponent(DeviceGeofenceComponent);
  fixture.componentRef.setInput('vehicle', { vehicleId: 2, deviceId: 5 });
  await fixture.whenStable();
  // A function, so that the page is counted anew at each check.
  const choices = () => fixture.nativeElement.querySelectorAll('[role=combobox]').length;

  const records = [
    { geofenceid: 17, name: 'Depot' },
    { geofenceid: 18, name: 'Gate' },
  ];
  // The list of all fences does arrive; the refusal of the other one is enough to keep the choice
  // hidden.
  answer({ code: 200, data: { records } }, 'geofences?');
  refuse(403, 'Refused', 'devices/5/geofences');
  await fixture.whenStable();
  expect(choices()).toBe(0);
  // Without this text the global handler would be silent.
  expect(handleError).toHaveBeenCalledWith(
    expect.objectContaining({ detail: "The device's fences could not be loaded." }),
  );
  await press(fixture, 'Try again');
  answer({ code: 200, data: [{ geofenceid: 17, name: 'Depot' }] }, 'devices/5/geofences');
  await fixture.whenStable();
  expect(choices()).toBe(1);

  const attachments = fixture.debugElement.query(By.directive(AttachmentsComponent));
  // Gate is chosen but not yet added, so the removal of Depot must leave it alone.
  attachments.componentInstance.chosen.set(18);

  // It was removed for all that.
  await press(fixture, 'Remove Depot');
  await press(fixture, 'Yes');
  // The vehicle is read again before the command, and gives its device id as text this time.
  answer({ code: 200, data: [{ vehicleId: 2, deviceId: '5' }] }, 'vehicles/2');
  // The removal itself fails, yet the attached fences are loaded again.
  refuse(502);
  await fixture.whenStable();
  // fencesOfDevice turns 405 into an empty stream, which has to clear Depot from the page.
  answer({ code: 405 }, 'devices/5/geofences');
  await fixture.whenStable();
  expect(fixture.nativeElement.textContent).not.toContain('Depot');
  expect(attachments.componentInstance.chosen(), 'what was chosen meanwhile').toBe(18);

  // It has gone since.
  await press(fixture, 'Add');
  answer({ code: 200, data: [{ vehicleId: 2, deviceId: '5' }] }, 'vehicles/2');
  answer({ code: 400, errorMessages: ['No such fence'] }, 'devices/5/geofences');
  // Gate is missing from the new list, so the choice of 18 can no longer stand.
  answer({ code: 200, data: { records: records.slice(0, 1) } }, 'geofences?');
  await fixture.whenStable();
  expect(attachments.componentInstance.chosen()).toBeNull();
});
