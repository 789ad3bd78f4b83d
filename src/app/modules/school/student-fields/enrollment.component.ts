/*
 * Edits the `enrollmentDate` of whatever form surrounds it, so the parent has no control to pass
 * in. The view provider hands the outer form group to the date field, and the earliest day is
 * derived from today's signal.
 */
import { ChangeDetectionStrategy, Component, computed, inject } from '@angular/core';
import { ControlContainer, ReactiveFormsModule } from '@angular/forms';

import { today } from '../../../utils';
import { DateFieldComponent, FieldComponent, twoYears } from '../../ui-components';

/** The day a student joined the school, within the last two years. A stored day may be older. */
@Component({
  selector: 'vk-enrollment',
  imports: [DateFieldComponent, FieldComponent, ReactiveFormsModule],
  viewProviders: [
    { provide: ControlContainer, useFactory: () => inject(ControlContainer, { skipSelf: true }) },
  ],
  template: `
    <vk-field required label="Enrollment Date" [hints]="hints()">
      <vk-date-field
        formControlName="enrollmentDate"
        instant="noon"
        [min]="min()"
        [max]="today()"
        [firstYear]="2016"
      />
    </vk-field>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class EnrollmentComponent {
  /**
   * The surrounding form's group. It must contain `enrollmentDate`, as `hints` reads that control
   * without checking for it.
   */
  private readonly form = inject(ControlContainer);

  protected readonly today = today();
  protected readonly min = computed(() => twoYears(this.today()));

  protected hints(): Record<string, boolean> {
    // Only a missing day raises the hint; a stored day before `min` does not.
    const isMissing = this.form.control!.get('enrollmentDate')!.hasError('required');
    return { 'Please enter valid Enrollment Date': isMissing };
  }
}
