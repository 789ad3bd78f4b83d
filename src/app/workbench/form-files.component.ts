/*
 * Shows one form at a time, chosen by name, and prints what it submits. The select sets `key`, and
 * the one-item loop tracks that name, so another choice destroys the form and builds a new one
 * instead of changing its input.
 */
import { ChangeDetectionStrategy, Component, signal } from '@angular/core';
import type { FormGroup } from '@angular/forms';

import { FormComponent } from '../core/formbuilder';

/** The forms that come from files, with every kind of input. */
@Component({
  selector: 'vk-form-files',
  imports: [FormComponent],
  template: `
    <h2>Forms from files</h2>
    <select #file class="form-select mb-3" aria-label="Form file" (change)="key.set(file.value)">
      @for (name of files; track name) {
        <option>{{ name }}</option>
      }
    </select>
    <!-- A form reads its key once. -->
    @for (name of [key()]; track name) {
      <vk-form [key]="name" [isSubmitting]="isSubmitting()" (onSubmit)="submit($event)" />
    }
    <code>{{ submitted() }}</code>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class FormFilesComponent {
  protected readonly files = [
    'add-vehicle',
    'edit-vehicle',
    'device',
    'edit-device',
    'add-contact',
    'edit-contact',
    'edit-profile',
    'missing',
  ];
  /**
   * Has to be the first name, since the browser preselects the first option.
   */
  protected readonly key = signal(this.files[0]);
  protected readonly isSubmitting = signal(false);
  protected readonly submitted = signal('');

  protected submit(form: FormGroup): void {
    // The value of a group leaves out its disabled controls.
    this.submitted.set(`${form.status} ${JSON.stringify(form.value)}`);
    this.isSubmitting.set(true);
    // Plays a request that takes one second.
    setTimeout(() => this.isSubmitting.set(false), 1000);
  }
}
