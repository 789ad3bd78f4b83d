import { ChangeDetectionStrategy, Component, type OnInit, input } from '@angular/core';
import { ReactiveFormsModule } from '@angular/forms';

import type { FormOf } from '../../../core/formbuilder';
import { FieldComponent, type Latest, LoadStateComponent } from '../../ui-components';
import type { NewVehicleValues, VehicleValues } from '../vehicle-form';
import type { VehicleModels } from '../vehicle-models';

/** What a vehicle is called and what it is. */
@Component({
  selector: 'vk-vehicle-fields',
  imports: [FieldComponent, LoadStateComponent, ReactiveFormsModule],
  templateUrl: './vehicle-fields.component.html',
  styles: ':host { display: contents; }',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class VehicleFieldsComponent implements OnInit {
  readonly form = input.required<FormOf<VehicleValues> | FormOf<NewVehicleValues>>();
  readonly models = input.required<Latest<void, VehicleModels>>();

  protected modelList() {
    const type = this.form().controls.vehicleType.value;
    const models = this.models().value();
    return type === 'car' || type === 'bus' ? (models?.[type] ?? []) : [];
  }

  ngOnInit(): void {
    const { vehicleModel, vehicleType } = this.form().controls;
    // A bus is no model of a car, also if somebody else changes the type while this form is saved.
    vehicleType.valueChanges.subscribe(() => {
      const isKnown = this.modelList().some(({ value }) => value === vehicleModel.value);
      if (!isKnown) vehicleModel.setValue('');
    });
  }
}
