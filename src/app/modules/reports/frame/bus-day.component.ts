/*
 * Makes a form of one required date and draws the field for it. The component has no form of its
 * own: it edits the one that comes in through `of`.
 */
import { ChangeDetectionStrategy, Component, input } from '@angular/core';
import { FormControl, FormGroup, ReactiveFormsModule, Validators } from '@angular/forms';

import { DateFieldComponent, FieldComponent } from '../../ui-components';

/** The filter of the reports on one day of the buses: yesterday at first. */
export function busDay(): FormGroup<{ from: FormControl<Date | null> }> {
  // Goes back 24 hours from now, so the value keeps a time of day and is not midnight.
  const yesterday = new Date(Date.now() - 86_400_000);
  return new FormGroup({ from: new FormControl<Date | null>(yesterday, Validators.required) });
}

/** Its field. */
@Component({
  selector: 'vk-bus-day',
  imports: [DateFieldComponent, FieldComponent, ReactiveFormsModule],
  template: `
    <vk-field label="Date">
      <vk-date-field [formControl]="of().controls.from" [years]="years" />
    </vk-field>
  `,
  styles: ':host { display: contents; }',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class BusDayComponent {
  readonly of = input.required<ReturnType<typeof busDay>>();

  protected readonly years: [number, number] = [2017, new Date().getFullYear()];
}
