/*
 * Derives what a month picker shows from the control's value and the current day: the years on
 * offer, the year in view and its twelve months, with the chosen one and those still to come
 * marked. Typed text passes through `read` and `write`, which turn it into the first day of a
 * month and back. Validation applies the same bounds as the picker, since typing or a stored value
 * can go beyond them.
 */
import { formatDate } from '@angular/common';
import { ChangeDetectionStrategy, Component, computed, input, linkedSignal } from '@angular/core';
import type { ValidationErrors } from '@angular/forms';

import { today } from '../../../utils';
import { readDate } from '../date-field/date-text';
import { asFormField } from '../form-field';
import { TypedField } from '../typed-field/typed-field';
import { TypedFieldComponent } from '../typed-field/typed-field.component';

/** A month, picked or typed. The control holds the first instant of its first day, or null. */
@Component({
  selector: 'vk-month-field',
  imports: [TypedFieldComponent],
  providers: [asFormField(() => MonthFieldComponent)],
  templateUrl: './month-field.component.html',
  styleUrl: './month-field.component.scss',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class MonthFieldComponent extends TypedField<Date> {
  readonly firstYear = input(2017);

  /** It lies in the latest month that can be chosen. */
  protected readonly max = today();

  /**
   * Newest first: with 2020 as the latest year and 2017 as the first, the length is 4 and the list
   * runs 2020, 2019, 2018, 2017.
   */
  protected readonly years = computed(() => {
    const last = this.max().getFullYear();
    return Array.from({ length: last - this.firstYear() + 1 }, (_, i) => last - i);
  });
  /** The year whose months are shown. */
  protected readonly year = linkedSignal(() => {
    const shown = this.value() ?? this.max();
    // A stored value may lie in a later year, which `years` doesn't offer.
    return Math.min(shown.getFullYear(), this.max().getFullYear());
  });
  protected readonly months = computed(() =>
    Array.from({ length: 12 }, (_, month) => {
      const first = new Date(this.year(), month);
      return {
        first,
        name: formatDate(first, 'MMM', 'en-US'),
        fullName: this.write(first),
        isChosen: first.getTime() === this.value()?.getTime(),
        isTooLate: first > this.max(),
      };
    }),
  );
  /** Where the arrow keys begin. */
  protected readonly start = computed(
    () =>
      this.months().find(({ isChosen }) => isChosen) ??
      this.months()
        .filter(({ isTooLate }) => !isTooLate)
        .at(-1),
  );

  writeValue(value: Date | null): void {
    this.show(value || null);
  }

  override validate(): ValidationErrors | null {
    const month = this.value();
    // A first day is compared with today, so on 15 May the 1st of May passes and the 1st of June
    // is outside.
    const isOutside = month && (month > this.max() || month.getFullYear() < this.firstYear());
    return super.validate() ?? (isOutside ? { outside: true } : null);
  }

  protected read(text: string): Date | null {
    // The missing day is added on either side: "3/2020" is tried as "1/3/2020", "2020-3" in the
    // end as "2020-3-1".
    return readDate(`1/${text}`) ?? readDate(`${text}-1`);
  }

  protected write(month: Date): string {
    return formatDate(month, 'MMMM y', 'en-US');
  }

  protected move(event: Event): void {
    const step = { ArrowLeft: -1, ArrowRight: 1, ArrowUp: -3, ArrowDown: 3 }[
      (event as KeyboardEvent).key
    ];
    const buttons = [...(event.currentTarget as HTMLElement).querySelectorAll('button')];
    // Up and down move by three, so from index 4 the down arrow goes to 7. Other keys and steps
    // past either end find no button, and the event keeps its default.
    const next = step && buttons[buttons.indexOf(event.target as HTMLButtonElement) + step];
    if (!next) return;
    event.preventDefault();
    next.focus();
  }
}
