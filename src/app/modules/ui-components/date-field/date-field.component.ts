import {
  ChangeDetectionStrategy,
  Component,
  booleanAttribute,
  computed,
  effect,
  input,
  signal,
  untracked,
} from '@angular/core';
import { FormsModule, type ValidationErrors } from '@angular/forms';
import { NgbDatepicker, type NgbDateStruct } from '@ng-bootstrap/ng-bootstrap/datepicker';

import { endOfDay, noonOf, serverNow, startOfDay, today } from '../../../utils';
import { asFormField } from '../form-field';
import { TypedField } from '../typed-field/typed-field';
import { TypedFieldComponent } from '../typed-field/typed-field.component';
import { dateText, readDate, readTime } from './date-text';

const EXAMPLE = '24/12/2026';
const EXAMPLE_TIME = `${EXAMPLE} 14:30`;

const INSTANTS = { first: startOfDay, noon: noonOf, last: endOfDay };

/**
 * A date, picked in a calendar with month and year lists or typed. The control holds a `Date`, or
 * null. A date that nobody touches keeps its instant.
 */
@Component({
  selector: 'vk-date-field',
  imports: [FormsModule, NgbDatepicker, TypedFieldComponent],
  providers: [asFormField(() => DateFieldComponent)],
  templateUrl: './date-field.component.html',
  styleUrl: './date-field.component.scss',
  host: { '[class.timed]': 'time()' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class DateFieldComponent extends TypedField<Date> {
  /** A picked day means its first instant, or its last; where it is sent alone, its noon. */
  readonly instant = input<keyof typeof INSTANTS>('first');
  /** With a 24-hour clock: a picked day keeps the time of day. */
  readonly time = input(false, { transform: booleanAttribute });
  readonly min = input<Date | null>();
  readonly max = input<Date | null>();
  /** Whether a typed day outside them is accepted, as where the form has a check of its own. */
  readonly lenient = input(false, { transform: booleanAttribute });
  /** Begins a year list that ends this year, also where `min` and `max` leave no day to pick. */
  readonly firstYear = input<number>();
  readonly placeholder = input('');
  /** False: a date can only be picked. */
  readonly typing = input(true);

  private readonly today = today();
  private readonly thisYear = computed(() => this.today().getFullYear());
  protected readonly day = computed(() => structOf(this.value()));
  protected readonly clock = computed(() =>
    this.value() ? dateText(this.value(), true).slice(-5) : '',
  );
  protected readonly firstDay = computed(() => {
    const year = this.firstYear() ?? this.thisYear() - 10;
    return (!this.firstYear() && structOf(this.min())) || { year, month: 1, day: 1 };
  });
  protected readonly lastDay = computed(() => {
    // A typed date may have set `min` to a far year.
    const later = Math.max(this.thisYear(), this.firstDay().year) + 5;
    const year = this.firstYear() ? this.thisYear() : later;
    return (!this.firstYear() && structOf(this.max())) || { year, month: 12, day: 31 };
  });
  /** The first and the last day that may be chosen, where there are such. */
  private readonly bounds = computed(() => {
    const first = this.firstYear();
    return [
      this.min() ?? (first ? new Date(first, 0) : null),
      this.max() ?? (first ? new Date(this.thisYear(), 11, 31) : null),
    ];
  });
  protected readonly isOutside = computed(() => {
    const [min, max] = this.bounds().map(structOf);
    return (day: NgbDateStruct) =>
      (!!min && order(day) < order(min)) || (!!max && order(day) > order(max));
  });

  /** What is wrong with the text, and how to mend it. */
  protected readonly problem = computed(() => {
    const day = this.day();
    if (!day) return `This is no date. Write it like ${this.time() ? EXAMPLE_TIME : EXAMPLE}.`;
    const [min, max] = this.bounds();
    return min && order(day) < order(structOf(min)!)
      ? `The earliest day is ${dateText(min, false)}.`
      : `The latest day is ${dateText(max, false)}.`;
  });
  /** The day that the form gave stays valid, wherever it lies. */
  private readonly given = signal<Date | null>(null);
  private readonly isRefused = computed(() => {
    const [day, given] = [this.day(), structOf(this.given())];
    if (!day || this.lenient() || (given && order(given) === order(day))) return false;
    return this.isOutside()(day);
  });
  private checkAgain: () => void = () => undefined;

  constructor() {
    super();
    // The bounds may follow another field, which the form doesn't know.
    let wasRefused = false;
    effect(() => {
      if (this.isRefused() === wasRefused) return;
      wasRefused = !wasRefused;
      untracked(() => this.checkAgain());
    });
  }

  registerOnValidatorChange(checkAgain: () => void): void {
    this.checkAgain = checkAgain;
  }

  override validate(): ValidationErrors | null {
    return super.validate() ?? (this.isRefused() ? { outside: true } : null);
  }

  writeValue(value: Date | number | string | null): void {
    const date = value === null || value === undefined || value === '' ? null : new Date(value);
    this.show(date && !Number.isNaN(date.getTime()) ? date : null);
    this.given.set(this.value());
  }

  protected read(text: string): Date | null {
    const typed = readDate(text);
    const hasTime = /\d:\d\d$/.test(text.trim());
    return typed && !(this.time() && hasTime) ? this.instantOf(typed) : typed;
  }

  protected write(date: Date): string {
    return dateText(date, this.time());
  }

  protected pick({ year, month, day }: NgbDateStruct): void {
    const picked = new Date(year, month - 1, day);
    if (this.time()) {
      const first = this.instant() === 'last' ? this.instantOf(picked) : new Date(serverNow());
      const kept = this.value() ?? first;
      picked.setHours(kept.getHours(), kept.getMinutes());
      this.change(picked);
    } else {
      this.change(this.instantOf(picked));
    }
  }

  /** Sets the time of day; the field shows the old one again when the text is none. */
  protected setClock(field: HTMLInputElement): void {
    const [hours, minutes] = readTime(field.value)?.split(':').map(Number) ?? [];
    if (hours !== undefined) {
      const date = new Date(this.value() ?? serverNow());
      date.setHours(hours, minutes, 0, 0);
      this.change(date);
    }
    field.value = this.clock();
  }

  private instantOf(day: Date): Date {
    return INSTANTS[this.instant()](day);
  }
}

function structOf(date: Date | null | undefined): NgbDateStruct | null {
  if (!date) return null;
  return { year: date.getFullYear(), month: date.getMonth() + 1, day: date.getDate() };
}

/** Days by this figure are in the order of the calendar. */
function order({ year, month, day }: NgbDateStruct): number {
  return (year * 100 + month) * 100 + day;
}
