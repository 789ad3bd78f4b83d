/*
 * Supplies the template with what it needs to draw a device's form: labels, messages and choices
 * by control, and the limits for the date. The form and the order of its fields come from the
 * parent, so that different forms can share the same fields.
 */
import { ChangeDetectionStrategy, Component, computed, input } from '@angular/core';
import { ReactiveFormsModule } from '@angular/forms';

import type { FormOf } from '../../../core/formbuilder';
import { today } from '../../../utils';
import {
  DateFieldComponent,
  FieldComponent,
  PhoneFieldComponent,
  ShowAuthedDirective,
  twoYears,
} from '../../ui-components';
import type { DeviceValues } from '../device-form';
import { DEVICE_TYPES, type KeyTable, PARTNERS, PROTOCOLS, SIM_VENDORS } from '../device-keys';

/**
 * How a control is presented; whether its value is valid is decided by DEVICE_FORM.
 */
interface Field {
  label: string;
  invalid?: string;
  /** Makes it a drop-down. */
  choices?: [key: string, word: string][];
}

/**
 * Makes pairs of a table: PARTNERS gives ['redBus', 'RedBus'] and ['vibgyor', 'Vibgyor']. The
 * order in which the table is written is also that of the choices.
 */
const choices = (table: KeyTable) => Object.entries(table);

/**
 * Partial, because the description, the mobile number, the installation date and
 * `postLastLocation` have no entry; a lookup for those gives undefined.
 */
const FIELDS: Partial<Record<keyof DeviceValues, Field>> = {
  name: { label: 'Device Name', invalid: 'Please enter valid name' },
  imei: { label: 'IMEI Number', invalid: 'Please enter valid IMEI number' },
  equipmentType: { label: 'Device Type', choices: choices(DEVICE_TYPES) },
  model: { label: 'Protocol', choices: choices(PROTOCOLS) },
  vendorName: { label: 'SIM Vendor Name', choices: choices(SIM_VENDORS) },
  simNumber: { label: 'Sim Number', invalid: 'Please enter valid SIM number' },
};

/** The fields of a device, in the order that its form wants. */
@Component({
  selector: 'vk-device-fields',
  imports: [
    DateFieldComponent,
    FieldComponent,
    PhoneFieldComponent,
    ReactiveFormsModule,
    ShowAuthedDirective,
  ],
  templateUrl: './device-fields.component.html',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class DeviceFieldsComponent {
  readonly form = input.required<FormOf<DeviceValues>>();
  readonly order = input.required<readonly (keyof DeviceValues)[]>();

  protected readonly fields = FIELDS;
  protected readonly partners = choices(PARTNERS);
  protected readonly today = today();
  /**
   * Computed from the signal `today`, so the earliest day moves along when that changes.
   */
  protected readonly firstDay = computed(() => twoYears(this.today()));
}
