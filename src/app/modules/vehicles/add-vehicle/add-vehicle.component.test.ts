/*
 * Drives the add-vehicle form against faked service answers and follows the two requests behind
 * it: one creates the vehicle, the next fastens a device to it. Most cases let one of the two fail
 * and check what the next press of "Add" does: send a new vehicle, correct the one that exists, or
 * find one whose answer was lost. Answers have to be given in the order in which the component
 * asks, since a later request goes out after the earlier one was answered. `open` prepares the
 * form, and each case fills it by its labels.
 */
import { TestBed } from '@angular/core/testing';

import { answer, enter, press, provideRestTesting, refuse } from '../../../../testing';
import { VehicleMessageBrokerService } from '../vehicle-message-broker.service';
import { AddVehicleComponent } from './add-vehicle.component';

/**
 * The value joins manufacturer and model with "#". The form offers one list for cars and the other
 * for buses, so a value from the wrong list makes it invalid.
 */
const MODELS = [
  { label: 'Select', value: '' },
  { label: 'Tata - Zest', value: 'Tata#Zest' },
];
const BUSES = [
  { label: 'Select', value: '' },
  { label: 'School Bus', value: 'Bus#SchoolBus' },
];

function answerModels() {
  answer({ code: 200, data: MODELS }, 'vehicle-model-master');
  answer({ code: 200, data: BUSES }, 'vehicle-model-bus-master');
}

/**
 * Opens the form with these devices free; without any, the service answers 405. `reloaded` counts
 * two things together: requests to reload the list and vehicles reported as added. The `onAdded`
 * call stands in an injection context because it runs outside of a component's constructor.
 */
async function open(...devices: object[]) {
  TestBed.configureTestingModule({ providers: provideRestTesting() });
  const reloaded = vi.fn();
  const messages = TestBed.inject(VehicleMessageBrokerService);
  messages.getReloadVehicleList().subscribe(reloaded);
  TestBed.runInInjectionContext(() => messages.onAdded(reloaded));
  const fixture = TestBed.createComponent(AddVehicleComponent);
  answerModels();
  if (devices.length) answer({ code: 200, data: { records: devices } }, 'devices/unmapped');
  else answer({ code: 405 }, 'devices/unmapped');
  await fixture.whenStable();
  const add = fixture.nativeElement.querySelector('[type="submit"]') as HTMLButtonElement;
  return { fixture, add, reloaded };
}

it('creates a vehicle once, also when its device has to be fastened in a second try', async () => {
  const { fixture, add, reloaded } = await open({ deviceId: 9, name: 'Spare', imei: '86' });
  await enter(fixture, 'Vehicle Name', 'Bus 9');
  await enter(fixture, 'Model', 'Tata#Zest');
  await enter(fixture, 'Registration Number', 'HR 26-9');
  // Three fields were entered, yet the form is complete: the constructor sets the type to car, and
  // a single free device is preselected.
  expect(add.disabled, 'the only device is chosen by itself').toBe(false);
  await enter(fixture, 'Vehicle Type', 'bus');
  expect(add.disabled, 'a bus is no Zest').toBe(true);
  await enter(fixture, 'Model', 'Bus#SchoolBus');

  await press(fixture, 'Add');
  // The component takes the id from `vehicelId`, spelled like this. Under another name it would go
  // on with an undefined id.
  const created = answer({ code: 200, data: { vehicelId: 77 } }, '/vehicles');
  // "Bus#SchoolBus" is split into manufacturer "Bus" and model "SchoolBus". The device is absent
  // here because it goes out with the second request. Comparing text also pins the order of the
  // keys.
  expect(JSON.stringify(created.body)).toBe(
    '{"vehicleDescription":"","vehicleManfacturer":"Bus","vehicleModel":"SchoolBus",' +
      '"vehicleDisplayName":"Bus 9","vehicleNumber":"HR 26-9","vehicleType":"bus","status":"A"}',
  );
  await fixture.whenStable();
  expect([add.disabled, reloaded.mock.calls.length], 'the vehicle stands in the list').toEqual([
    true,
    1,
  ]);
  expect(answer({ code: 500 }, 'vehicles/devices').body).toMatchObject({
    vehicleId: 77,
    deviceId: 9,
  });

  // The list has the id as text while the creation gave the number 77. They have to match all the
  // same, or the second try would create the vehicle again.
  const list = { code: 200, data: { records: [{ vehicleId: '77' }] } };
  // The second try sends no POST: it looks for 77 in the list, reads it, updates it, and then
  // fastens the device, which is refused once more.
  await press(fixture, 'Add');
  answer(list, 'vehicles?');
  answer({ code: 200, data: [created.body] }, 'vehicles/77');
  answer({ code: 200 }, 'vehicles/77');
  refuse(400, 'Down', 'vehicles/devices');
  await enter(fixture, 'Vehicle Name', 'Bus 10');
  await press(fixture, 'Add');
  answer(list, 'vehicles?');
  // Meanwhile somebody else changed the number to HR 26-10. The user changed only the name, so the
  // update must carry his "Bus 10" and keep the other's number instead of writing HR 26-9 back.
  answer(
    { code: 200, data: [{ ...(created.body as object), vehicleNumber: 'HR 26-10' }] },
    'vehicles/77',
  );
  const renamed = answer({ code: 200 }, 'vehicles/77');
  expect([renamed.method, renamed.body]).toEqual([
    'PUT',
    expect.objectContaining({
      vehicleId: 77,
      vehicleDisplayName: 'Bus 10',
      vehicleNumber: 'HR 26-10',
    }),
  ]);
  answer({ code: 200 }, 'vehicles/devices');
  // One call for the creation, one for each of the two updates, and one for the final success: 1 +
  // 2 + 1 = 4.
  expect(reloaded).toHaveBeenCalledTimes(4);
});

it('a vehicle whose answer was lost gets its device in the next try, an older one does not', async () => {
  const { fixture } = await open({ deviceId: 9, name: 'Spare', imei: '86' });
  await enter(fixture, 'Vehicle Name', 'Bus 9');
  await enter(fixture, 'Model', 'Tata#Zest');
  await enter(fixture, 'Registration Number', 'HR 26-9');
  await press(fixture, 'Add');
  // Status 0 leaves open whether the vehicle was stored, so the component remembers what it sent.
  refuse(0, '', '/vehicles');
  const stored = {
    vehicleId: 77,
    vehicleDisplayName: 'Bus 9',
    vehicleNumber: 'HR 26-9',
    vehicleType: 'car',
    vehicleManfacturer: 'Tata',
    vehicleModel: 'Zest',
    deviceId: null,
  };
  await press(fixture, 'Add');
  // Same name and number, but this vehicle has device 4 already. It is taken for an older one, and
  // a new POST goes out.
  answer({ code: 200, data: { records: [{ ...stored, deviceId: 4 }] } }, 'vehicles?');
  refuse(0, '', '/vehicles');

  await enter(fixture, 'Vehicle Name', 'Bus 10');
  await press(fixture, 'Add');
  // The search goes by what was sent, "Bus 9", not by the form's new "Bus 10". The vehicle found
  // is then renamed and gets the device.
  answer({ code: 200, data: { records: [stored] } }, 'vehicles?');
  answer({ code: 200, data: [stored] }, 'vehicles/77');
  const { body } = answer({ code: 200 }, 'vehicles/77');
  expect(body).toMatchObject({ vehicleDisplayName: 'Bus 10', vehicleNumber: 'HR 26-9' });
  expect(answer({ code: 200 }, 'vehicles/devices').body).toMatchObject({ vehicleId: 77 });
});

it.each(['refused', 'lost'])(
  'the next vehicle leaves one alone whose answer was %s, and that one can still get its device',
  async (answered) => {
    const { fixture } = await open({ deviceId: 9, name: 'Spare', imei: '86' });
    const add = async (name: string, number: string) => {
      await enter(fixture, 'Vehicle Name', name);
      await enter(fixture, 'Registration Number', number);
      await press(fixture, 'Add');
    };
    await enter(fixture, 'Model', 'Tata#Zest');
    await add('Bus 9', 'HR 26-9');
    if (answered === 'lost') {
      refuse(0, '', '/vehicles');
    } else {
      answer({ code: 200, data: { vehicelId: 77 } }, '/vehicles');
      answer({ code: 400 }, 'vehicles/devices');
      answer({ code: 200, data: { records: [{ deviceId: 9 }] } }, 'devices/unmapped');
    }
    // Name and number both differ from the last try, so this is another vehicle: the POST goes out
    // at once, without a search for the first one. If it were taken for a correction, "Bus 9"
    // would be overwritten.
    await add('Bus 10', 'HR 26-10');
    expect(answer({ code: 400 }, '/vehicles').method).toBe('POST');
    answer({ code: 405 }, 'vehicles?');
    await add('Bus 9', 'HR 26-9');
    // This creation is refused for certain, so the component searches for a vehicle with the same
    // name and number and no device. It finds 77 and goes straight on to the device.
    answer({ code: 400 }, '/vehicles');
    const stored = { vehicleId: 77, vehicleDisplayName: 'Bus 9', vehicleNumber: 'HR 26-9' };
    answer({ code: 200, data: { records: [stored] } }, 'vehicles?');
    expect(answer({ code: 200 }, 'vehicles/devices').body).toMatchObject({ vehicleId: 77 });
  },
);

it('says that no device is free', async () => {
  const { fixture } = await open();
  expect(fixture.nativeElement.textContent).toContain('Every device has a vehicle already.');
});

// For the models 405 is a failure just like 500, unlike for the devices, where it means that none
// is free.
it.each([{ code: 500 }, { code: 405 }])('asks for the models again after %o', async (envelope) => {
  TestBed.configureTestingModule({ providers: provideRestTesting() });
  const fixture = TestBed.createComponent(AddVehicleComponent);
  answer({ code: 405 }, 'devices/unmapped');
  answer({ code: 200, data: BUSES }, 'vehicle-model-bus-master');
  answer(envelope, 'vehicle-model-master');
  await enter(fixture, 'Vehicle Name', 'Bus 9');
  await enter(fixture, 'Vehicle Type', 'bus');
  await press(fixture, 'Try again');
  answerModels();
  await enter(fixture, 'Model', 'Bus#SchoolBus');
  const [name, number] = fixture.nativeElement.querySelectorAll('input');
  // What was typed before the failure has to survive the second loading of the models.
  expect([name.value, number.value]).toEqual(['Bus 9', '']);
  const marks = fixture.nativeElement.querySelectorAll('.missing');
  expect(marks.length, 'the number and the device').toBe(2);
});
