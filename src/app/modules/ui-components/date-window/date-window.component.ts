import { ChangeDetectionStrategy, Component, booleanAttribute, input } from '@angular/core';
import { toObservable, toSignal } from '@angular/core/rxjs-interop';
import { FormControl, ReactiveFormsModule } from '@angular/forms';
import { filter, startWith, switchMap } from 'rxjs';

import { endOfDay, serverNow, startOfDay, today } from '../../../utils';
import { DateFieldComponent } from '../date-field/date-field.component';
import { FieldComponent } from '../form-parts/field.component';
import { type Reach, ReportFormValidators, thirtyDays, twoYears } from './report-form-validators';

/** The two ends of a window of days, as controls of a form. */
export interface DateWindow {
  from: FormControl<Date | null>;
  to: FormControl<Date | null>;
}

/**
 * Yesterday and today as whole days, until somebody picks others. For a form with a `vk-date-window`:
 *
 *     readonly form = new FormGroup({ ...dateWindow() });
 */
export function dateWindow(reach = thirtyDays): DateWindow {
  const now = new Date(serverNow());
  return windowOf(startOfDay(now, -1), endOfDay(now), reach);
}

/** The last 24 hours, for a `vk-date-window time`. */
export function timeWindow(): DateWindow {
  const now = new Date(serverNow());
  const dayBefore = new Date(now);
  dayBefore.setDate(now.getDate() - 1);
  return windowOf(dayBefore, now, thirtyDays);
}

function windowOf(first: Date, last: Date, reach: Reach): DateWindow {
  const { validateFromDate, validateFromDateForTwoYears, validateToDate } = ReportFormValidators;
  const check = reach === twoYears ? validateFromDateForTwoYears : validateFromDate;
  const from = new FormControl<Date | null>(first);
  const to = new FormControl<Date | null>(last, validateToDate);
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
        lenient
        [formControl]="of().from"
        [time]="time()"
        [firstYear]="firstYear()"
        [min]="reach()(last())"
        [max]="last()"
      />
    </vk-field>
    <vk-field label="To" [invalid]="invalid() ?? 'Invalid To Date'">
      <vk-date-field
        lenient
        instant="last"
        [formControl]="of().to"
        [time]="time()"
        [firstYear]="firstYear()"
        [max]="today()"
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

  protected readonly today = today();
  /** An emptied "To" leaves the bounds as they are. */
  protected readonly last = toSignal(
    toObservable(this.of).pipe(
      switchMap(({ to }) => to.valueChanges.pipe(startWith(to.value))),
      filter((to) => !!to),
    ),
    { initialValue: this.today() },
  );
}
