/*
 * Drives a `vk-vehicle-select` bound to a form control through one life of its list: failed,
 * loaded, chosen from, asked for again. `refuse` and `answer` settle the request that is pending
 * at that moment, so each must follow the step that sends one. The control and the native select
 * are compared throughout, as either side can change the other.
 */
import { Component, signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { FormControl, ReactiveFormsModule } from '@angular/forms';

import { VehicleSelectComponent, vehicleList } from '..';
import { answer, enter, press, provideRestTesting, refuse } from '../../../../testing';

@Component({
  imports: [ReactiveFormsModule, VehicleSelectComponent],
  template: `
    <label for="vehicle">Vehicle</label>
    <vk-vehicle-select inputId="vehicle" [formControl]="vehicle" [none]="none()" [of]="vehicles" />
  `,
})
class HostComponent {
  readonly vehicle = new FormControl('');
  readonly vehicles = vehicleList();
  readonly none = signal<string | undefined>(undefined);
}

it('offers the vehicles that have a device, once they could be read', async () => {
  TestBed.configureTestingModule({ providers: provideRestTesting() });
  const fixture = TestBed.createComponent(HostComponent);
  const { vehicle, none } = fixture.componentInstance;
  refuse(500);
  await press(fixture, 'Try again');
  const records = [
    { vehicleId: 1, vehicleDisplayName: 'Bus', vehicleNumber: 'HR 1', deviceId: null },
    { vehicleId: 2, vehicleDisplayName: '<b>', vehicleNumber: 'HR 2', deviceId: 12 },
    { vehicleId: 3, vehicleDisplayName: 'Car', vehicleNumber: 'HR 3', deviceId: 13 },
  ];
  answer({ code: 200, data: { page: 0, records, totalRecords: 3 } });
  await fixture.whenStable();

  const list: HTMLSelectElement = fixture.nativeElement.querySelector('select');
  expect(list.value, 'nothing is chosen by itself').toBe('');
  // The first option stands for no choice and is left out here. Bus has `deviceId` null, so with
  // the default key there is nothing to choose it by. The name `<b>` has to appear as plain text.
  const choices = [...list.options].slice(1).map(({ text, disabled }) => [text, disabled]);
  expect(choices).toEqual([
    ['Bus\u00a0HR 1', true],
    ['<b>\u00a0HR 2', false],
    ['Car\u00a0HR 3', false],
  ]);

  await enter(fixture, 'Vehicle', '12');
  expect(vehicle.value).toBe('12');
  // The other direction: a value set by the form has to move the select.
  vehicle.reset('13');
  await fixture.whenStable();
  expect(list.selectedOptions[0].text).toBe('Car\u00a0HR 3');

  none.set('Select');
  await enter(fixture, 'Vehicle', '');
  expect([vehicle.value, list.selectedOptions[0].text]).toEqual(['', 'Select']);

  // Neither a missing list nor one that failed says that it has gone.
  none.set(undefined);
  vehicle.reset('13');
  await fixture.whenStable();
  fixture.componentInstance.vehicles.ask();
  refuse(500);
  await press(fixture, 'Try again');
  expect(vehicle.value).toBe('13');
  // Only this successful answer lacks the Car with device 13, so only now is the value '13'
  // dropped.
  answer({ code: 200, data: { page: 0, records: records.slice(0, 2), totalRecords: 2 } });
  await fixture.whenStable();
  expect([vehicle.value, list.value]).toEqual(['', '']);
});
