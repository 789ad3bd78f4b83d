/*
 * Shows one required text input that belongs to the form around it. The key names the control in
 * that form and also picks the texts, so both must know it. The view provider passes on an
 * ancestor's `ControlContainer`, which `formControlName` needs to find its form.
 */
import { ChangeDetectionStrategy, Component, computed, inject, input } from '@angular/core';
import { ControlContainer, ReactiveFormsModule } from '@angular/forms';

import { FieldComponent } from '../../ui-components';
import { TEXTS } from './student-fields';

/** A text field of the student forms, by the key of its control: `<vk-student-text key="studentName" />`. */
@Component({
  selector: 'vk-student-text',
  imports: [FieldComponent, ReactiveFormsModule],
  viewProviders: [
    { provide: ControlContainer, useFactory: () => inject(ControlContainer, { skipSelf: true }) },
  ],
  template: `
    <vk-field required [label]="texts()[0]" [invalid]="texts()[1]">
      <input type="text" class="form-control" [formControlName]="key()" />
    </vk-field>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class StudentTextComponent {
  readonly key = input.required<keyof typeof TEXTS>();

  /**
   * Entry 0 is the label, entry 1 what the field gets as `invalid`.
   */
  protected readonly texts = computed(() => TEXTS[this.key()]);
}
