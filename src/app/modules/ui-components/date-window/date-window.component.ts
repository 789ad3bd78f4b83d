import {
  ChangeDetectionStrategy,
  Component,
  booleanAttribute,
  computed,
  input,
} from '@angular/core';
import { toObservable, toSignal } from '@angular/core/rxjs-interop';
import { FormControl, ReactiveFormsModule } from '@angular/forms';
import { filter, startWith, switchMap } from 'rxjs';

import { DateFieldComponent } from '../date-field/date-field.component';
import { FieldComponent } from '../form-parts/field.component';
import { type Reach, ReportFormValidators, thirtyDays, twoYears } from './report-form-validators';

/** The two ends of a window of days, as controls of a form. */
export interface DateWindow {
  from: FormControl<Date | null>;
  to: FormControl<Date | null>;
}

/**
 * The last 24 hours, until somebody picks others. For a form with a `vk-date-window`:
 *
 *     readonly form = new FormGroup({ ...dateWindow() });
 */
export function dateWindow(reach: Reach = thirtyDays): DateWindow {
  const { validateFromDate, validateFromDateForTwoYears, validateToDate } = ReportFormValidators;
  const now = new Date();
  const dayBefore = new Date(now);
  dayBefore.setDate(now.getDate() - 1);
  const check = reach === twoYears ? validateFromDateForTwoYears : validateFromDate;
  const from = new FormControl<Date | null>(dayBefore);
  const to = new FormControl<Date | null>(now, validateToDate);
  // Now it would fail: there is no form yet in which it finds the other end.
  from.setValidators(check);
  to.valueChanges.subscribe(() => from.updateValueAndValidity());
  return { from, to };
}

/** The fields "From" and "To". What may be picked in the first follows the second. */
@Component({
  selector: 'vk-date-window',
  imports: [DateFieldComponent, FieldComponent, ReactiveFormsModule],
  template: `
    <vk-field label="From" [invalid]="invalid() ?? 'Invalid From Date'">
      <vk-date-field
        [formControl]="of().from"
        [time]="time()"
        [years]="years()"
        [min]="reach()(last())"
        [max]="last()"
      />
    </vk-field>
    <vk-field label="To" [invalid]="invalid() ?? 'Invalid To Date'">
      <vk-date-field
        instant="last"
        [formControl]="of().to"
        [time]="time()"
        [years]="years()"
        [max]="today"
      />
    </vk-field>
  `,
  styles: ':host { display: contents; }',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class DateWindowComponent {
  readonly of = input.required<DateWindow>();
  readonly reach = input(thirtyDays);
  readonly firstYear = input(2017);
  readonly time = input(false, { transform: booleanAttribute });
  /** Says the same under both fields. */
  readonly invalid = input<string>();

  protected readonly today = new Date();
  protected readonly years = computed((): [number, number] => [
    this.firstYear(),
    this.today.getFullYear(),
  ]);
  /** An emptied "To" leaves the bounds as they are. */
  protected readonly last = toSignal(
    toObservable(this.of).pipe(
      switchMap(({ to }) => to.valueChanges.pipe(startWith(to.value))),
      filter((to) => !!to),
    ),
    { initialValue: this.today },
  );
}
