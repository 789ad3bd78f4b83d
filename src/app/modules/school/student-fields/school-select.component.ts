/*
 * Binds a list of schools to the `selectedSchoolName` control of the surrounding form, which the
 * view provider makes reachable from this template. The control receives the id of the school, not
 * its name.
 */
import { ChangeDetectionStrategy, Component, inject, input } from '@angular/core';
import { ControlContainer, ReactiveFormsModule } from '@angular/forms';

import type { School } from '../../../entity';
import { FieldComponent } from '../../ui-components';

/** The school of a student. What stands in the element shows under the list. */
@Component({
  selector: 'vk-school-select',
  imports: [FieldComponent, ReactiveFormsModule],
  viewProviders: [
    { provide: ControlContainer, useFactory: () => inject(ControlContainer, { skipSelf: true }) },
  ],
  template: `
    <vk-field label="School Name" missing="Please Select School Name">
      <select class="form-select" formControlName="selectedSchoolName">
        <option value="">Please Select School</option>
        @for (school of schools(); track school.schoolId) {
          <option [value]="school.schoolId">{{ school.schoolName }}</option>
        }
      </select>
      <ng-content />
    </vk-field>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class SchoolSelectComponent {
  /**
   * Until the parent passes schools in, the prompt is the only option. Options bound with
   * `[value]` give text back, so picking the school with id 1 puts '1' into the form.
   */
  readonly schools = input<readonly School[]>([]);
}
