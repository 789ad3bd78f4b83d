/*
 * Draws the fields of a driver and holds the rules they are checked by, while loading and saving
 * stay with the parent. The parent builds the form group from DRIVER_FORM and passes it in, so
 * typing changes the parent's own group. On submit only an event without a payload goes out, and
 * the parent reads the values from its group.
 */
import { ChangeDetectionStrategy, Component, booleanAttribute, input, output } from '@angular/core';
import { ReactiveFormsModule } from '@angular/forms';

import { type Form, type FormOf, NAME } from '../../core/formbuilder';
import { BusyButtonComponent, FieldComponent, PhoneFieldComponent } from '../ui-components';

export interface DriverValues {
  name: string;
  rfid: string;
  /** Country code, "-" and digits. */
  mobileNumber: string;
}

/**
 * All three values are required. The RFID pattern takes any 1 to 18 characters except line breaks:
 * 18 pass, 19 don't.
 */
export const DRIVER_FORM: Form<DriverValues> = {
  elements: [
    { key: 'name', active: true, required: true, regex: NAME },
    { key: 'rfid', active: true, required: true, regex: /^.{1,18}$/ },
    { key: 'mobileNumber', active: true, required: true },
  ],
};

/** The fields of a driver, for the forms that add and edit one. */
@Component({
  selector: 'vk-driver-form',
  imports: [BusyButtonComponent, FieldComponent, PhoneFieldComponent, ReactiveFormsModule],
  template: `
    <form novalidate [formGroup]="form()" (ngSubmit)="submitted.emit()">
      <vk-field required label="Driver Name" invalid="Please enter valid name">
        <input type="text" class="form-control" autocomplete="off" formControlName="name" />
      </vk-field>
      <vk-field required label="RFID Number" invalid="Please enter valid RFID number">
        <input
          type="text"
          class="form-control"
          autocomplete="off"
          formControlName="rfid"
          [readOnly]="keepsCard()"
        />
      </vk-field>
      <vk-field required label="Mobile Number" invalid="Please enter valid Mobile Number">
        <vk-phone-field formControlName="mobileNumber" [codes]="['+91']" />
      </vk-field>
      <button
        type="submit"
        class="btn btn-primary"
        [vkBusy]="isSubmitting()"
        [disabled]="form().invalid || form().pristine"
      >
        {{ button() }}
      </button>
    </form>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class DriverFormComponent {
  readonly form = input.required<FormOf<DriverValues>>();
  readonly button = input.required<string>();
  readonly isSubmitting = input.required<boolean>();
  /**
   * The bare attribute keepsCard arrives as an empty string, which booleanAttribute turns into
   * true. The input is then read-only, not disabled, so the RFID still counts as a form value and
   * is saved.
   */
  readonly keepsCard = input(false, { transform: booleanAttribute });
  readonly submitted = output<void>();
}
