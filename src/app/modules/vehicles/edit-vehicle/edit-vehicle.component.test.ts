import { TestBed } from '@angular/core/testing';

import { answer, enter, press, provideRestTesting, refuse } from '../../../../testing';
import { UserService } from '../../../utils';
import { StateDataResolverService } from '../../../utils/view-state';
import { EditVehicleComponent } from './edit-vehicle.component';

it('a car that becomes a bus loses its model, also while the models are missing, and nothing else', async () => {
  TestBed.configureTestingModule({ providers: provideRestTesting() });
  TestBed.inject(UserService).setUserRoles(['FETCH_ONE_VEHICLE']);
  vi.spyOn(TestBed.inject(StateDataResolverService), 'getCurrentId').mockReturnValue(3);
  const fixture = TestBed.createComponent(EditVehicleComponent);
  refuse(500, 'Down', 'vehicle-model-master');
  const stored = {
    vehicleId: 3,
    vehicleDisplayName: 'Taxi 1',
    vehicleNumber: 'HR 1',
    vehicleType: 'car',
    vehicleManfacturer: 'Tata',
    vehicleModel: 'Zest',
    vehicleDescription: 'Spare key at the gate',
  };
  answer({ code: 200, data: [stored] }, 'vehicles/3');
  await enter(fixture, 'Vehicle Type', 'bus');
  await press(fixture, 'Try again');
  answer({ code: 200, data: [{ label: 'Tata - Zest', value: 'Tata#Zest' }] }, 'model-master');
  answer({ code: 200, data: [{ label: 'Bus', value: 'Bus#SchoolBus' }] }, 'model-bus-master');
  await fixture.whenStable();
  const update = fixture.nativeElement.querySelector('[type="submit"]') as HTMLButtonElement;
  expect(update.disabled).toBe(true);
  await enter(fixture, 'Model', 'Bus#SchoolBus');
  expect(update.disabled).toBe(false);

  await press(fixture, 'Update');
  answer({ code: 200, data: [stored] }, 'vehicles/3');
  const { vehicleDisplayName, vehicleDescription } = stored;
  const { body } = answer({ code: 200 }, 'vehicles/3');
  expect(body).toMatchObject({ vehicleDisplayName, vehicleDescription });
});
