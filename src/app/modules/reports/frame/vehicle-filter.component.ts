/*
 * Builds the form for one vehicle in a date window, and draws its fields. The form is made by
 * vehicleFilter and reaches the component through `of`, next to the request whose answer fills the
 * vehicle select.
 */
import { ChangeDetectionStrategy, Component, input } from '@angular/core';
import { FormControl, FormGroup, ReactiveFormsModule, Validators } from '@angular/forms';

import type { VehicleRecord } from '../../../entity';
import {
  DateWindowComponent,
  FieldComponent,
  type Latest,
  VehicleSelectComponent,
  dateWindow,
} from '../../ui-components';

/** A choice that a report can't do without. */
export const requiredChoice = () =>
  new FormControl('', { nonNullable: true, validators: Validators.required });

/** The filter of the reports on one vehicle. */
export const vehicleFilter = () => new FormGroup({ uniqueId: requiredChoice(), ...dateWindow() });

/**
 * Derived from the function, so that a control added there is known to the component and to the
 * filter type below.
 */
type VehicleFilterForm = ReturnType<typeof vehicleFilter>;
/**
 * The raw value; uniqueId is a string and not null, as its control is nonNullable.
 */
export type VehicleFilter = ReturnType<VehicleFilterForm['getRawValue']>;

/** Its fields. */
@Component({
  selector: 'vk-vehicle-filter',
  imports: [DateWindowComponent, FieldComponent, ReactiveFormsModule, VehicleSelectComponent],
  template: `
    <vk-field label="Vehicle" missing="This field is required">
      <vk-vehicle-select [formControl]="of().controls.uniqueId" [of]="vehicles()" />
    </vk-field>
    <vk-date-window [of]="of().controls" [invalid]="invalid()" />
  `,
  styles: ':host { display: contents; }',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class VehicleFilterComponent {
  readonly of = input.required<VehicleFilterForm>();
  readonly vehicles = input.required<Latest<void, VehicleRecord[]>>();
  /** Says the same under both dates. */
  readonly invalid = input<string>();
}
