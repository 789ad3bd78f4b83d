/*
 * Draws the inputs of a contact and describes the form behind them. The component holds no values
 * of its own: the parent builds the form from CONTACT_FORM, passes it in together with the
 * button's text and the busy state, and does the saving when told of a submit.
 */
import { ChangeDetectionStrategy, Component, input, output } from '@angular/core';
import { ReactiveFormsModule } from '@angular/forms';

import type { Form, FormOf } from '../../../core/formbuilder';
import { BusyButtonComponent, FieldComponent, PhoneFieldComponent } from '../../ui-components';

export interface ContactFields {
  name: string;
  phoneNumber: string;
  email: string;
}

/**
 * The keys must match the formControlName values in the template. Name and phone number are
 * required, while a contact without an email can be saved.
 */
export const CONTACT_FORM: Form<ContactFields> = {
  elements: [
    { key: 'name', active: true, required: true },
    { key: 'phoneNumber', active: true, required: true },
    { key: 'email', active: true, required: false },
  ],
};

/** The fields of a contact, for the forms that add and edit one. */
@Component({
  selector: 'vk-contact-form',
  imports: [BusyButtonComponent, FieldComponent, PhoneFieldComponent, ReactiveFormsModule],
  template: `
    <form novalidate [formGroup]="form()" (ngSubmit)="submitted.emit()">
      <vk-field required label="Name">
        <input type="text" class="form-control" autocomplete="off" formControlName="name" />
      </vk-field>
      <vk-field required label="Phone Number" invalid="Please enter valid Phone Number">
        <vk-phone-field formControlName="phoneNumber" [codes]="['+91', '+1']" />
      </vk-field>
      <vk-field label="Email">
        <input type="text" class="form-control" inputmode="email" formControlName="email" />
      </vk-field>
      <button type="submit" class="btn btn-primary" [vkBusy]="isSubmitting()">
        {{ button() }}
      </button>
    </form>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ContactFormComponent {
  readonly form = input.required<FormOf<ContactFields>>();
  readonly button = input.required<string>();
  readonly isSubmitting = input.required<boolean>();
  /**
   * Emitted on a submit even if the form is invalid, so the parent has to check validity before it
   * sends anything.
   */
  readonly submitted = output<void>();
}
