import {
  ChangeDetectionStrategy,
  Component,
  type ElementRef,
  booleanAttribute,
  computed,
  effect,
  input,
  signal,
  viewChild,
} from '@angular/core';
import { FormsModule, type ValidationErrors, type Validator } from '@angular/forms';
import { NgbDatepicker, type NgbDateStruct } from '@ng-bootstrap/ng-bootstrap/datepicker';

import { FormField, asFormField } from '../form-field';
import { dateText, readDate } from './date-text';

/**
 * A date, picked in a calendar with month and year lists or typed. The control holds a `Date`, or
 * null. A date that nobody touches keeps its instant.
 */
@Component({
  selector: 'vk-date-field',
  imports: [FormsModule, NgbDatepicker],
  providers: [asFormField(() => DateFieldComponent)],
  templateUrl: './date-field.component.html',
  styleUrl: './date-field.component.scss',
  host: { '(keydown.escape)': 'escape($event)' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class DateFieldComponent extends FormField<Date | null> implements Validator {
  /** A picked day means its first instant, or its last. */
  readonly instant = input<'first' | 'last'>('first');
  /** With a 24-hour clock: a picked day keeps the time of day. */
  readonly time = input(false, { transform: booleanAttribute });
  readonly min = input<Date | null>();
  readonly max = input<Date | null>();
  /** First and last year of the year list, also where `min` and `max` leave no day to pick. */
  readonly years = input<[number, number]>();
  readonly placeholder = input('');
  /** False: a date can only be picked. */
  readonly typing = input(true);

  protected readonly date = signal<Date | null>(null);
  protected readonly text = signal('');
  protected readonly isOpen = signal(false);

  protected readonly day = computed(() => structOf(this.date()));
  protected readonly clock = computed(() =>
    this.date() ? dateText(this.date(), true).slice(-5) : '',
  );
  protected readonly firstDay = computed(() => {
    const year = this.years()?.[0] ?? new Date().getFullYear() - 10;
    return (!this.years() && structOf(this.min())) || { year, month: 1, day: 1 };
  });
  protected readonly lastDay = computed(() => {
    // A typed date may have set `min` to a far year.
    const year = this.years()?.[1] ?? Math.max(new Date().getFullYear(), this.firstDay().year) + 5;
    return (!this.years() && structOf(this.max())) || { year, month: 12, day: 31 };
  });
  protected readonly isOutside = computed(() => {
    const [min, max] = [structOf(this.min()), structOf(this.max())];
    return (day: NgbDateStruct) =>
      (!!min && order(day) < order(min)) || (!!max && order(day) > order(max));
  });

  private readonly panel = viewChild.required<ElementRef<HTMLElement>>('panel');
  private readonly field = viewChild.required<ElementRef<HTMLElement>>('field');

  constructor() {
    super();
    effect((onCleanup) => {
      if (!this.isOpen()) return;
      // The calendar stays at its field, whichever part of the page scrolls.
      const stop = new AbortController();
      const options = { capture: true, signal: stop.signal };
      for (const event of ['scroll', 'resize']) {
        window.addEventListener(event, () => this.place(), options);
      }
      onCleanup(() => stop.abort());
    });
  }

  writeValue(value: Date | number | string | null): void {
    const date = value === null || value === undefined || value === '' ? null : new Date(value);
    this.show(date && !Number.isNaN(date.getTime()) ? date : null);
  }

  /** Text that is no date. Whether a date is wanted, and which, is the form's own check. */
  validate(): ValidationErrors | null {
    return this.text().trim() && !this.date() ? { date: true } : null;
  }

  protected type(text: string): void {
    const typed = readDate(text);
    const hasTime = /\d:\d\d$/.test(text.trim());
    this.date.set(typed && !(this.time() && hasTime) ? this.atEdge(typed) : typed);
    this.text.set(text);
    this.emit(this.date());
  }

  /** Leaving the field writes a typed date as all others are written. */
  protected leave(): void {
    if (this.date()) this.show(this.date());
    this.touched();
  }

  protected pick({ year, month, day }: NgbDateStruct): void {
    const picked = new Date(year, month - 1, day);
    if (this.time()) {
      const first = this.instant() === 'last' ? this.atEdge(picked) : new Date();
      const kept = this.date() ?? first;
      picked.setHours(kept.getHours(), kept.getMinutes());
      this.change(picked);
    } else {
      this.change(this.atEdge(picked));
      this.panel().nativeElement.hidePopover();
    }
  }

  /** Sets the time of day; the field shows the old one again when the text is none. */
  protected setClock(field: HTMLInputElement): void {
    const [, hours, minutes] = /^([01]?\d|2[0-3])[:.]?([0-5]\d)$/.exec(field.value.trim()) ?? [];
    if (hours) {
      const date = new Date(this.date() ?? Date.now());
      date.setHours(Number(hours), Number(minutes), 0, 0);
      this.change(date);
    }
    field.value = this.clock();
  }

  /** Under the field, or above it where the window ends. */
  protected place(): void {
    const field = this.field().nativeElement.getBoundingClientRect();
    const panel = this.panel().nativeElement;
    const { offsetWidth: width, offsetHeight: height } = panel;
    const under = field.bottom + 4;
    const top = under + height > innerHeight ? Math.max(4, field.top - height - 4) : under;
    panel.style.top = `${top}px`;
    panel.style.left = `${Math.max(4, Math.min(field.left, innerWidth - width - 4))}px`;
  }

  protected toggled({ newState }: ToggleEvent): void {
    this.isOpen.set(newState === 'open');
    if (newState === 'closed') return this.touched();
    // The calendar is drawn by then, so its size is known.
    requestAnimationFrame(() => {
      this.place();
      // From here the arrow keys move.
      this.panel().nativeElement.querySelector<HTMLElement>('.ngb-dp-day[tabindex="0"]')?.focus();
    });
  }

  /** Closes the calendar alone, not what the field lies in. */
  protected escape(event: Event): void {
    const panel = this.panel().nativeElement;
    // `isOpen` follows a moment later: too late for a quick second Escape.
    if (!panel.matches(':popover-open')) return;
    event.preventDefault();
    panel.hidePopover();
  }

  private change(date: Date): void {
    this.show(date);
    this.emit(date);
  }

  private show(date: Date | null): void {
    this.date.set(date);
    this.text.set(dateText(date, this.time()));
  }

  private atEdge(day: Date): Date {
    const date = new Date(day);
    if (this.instant() === 'last') date.setHours(23, 59, 59, 999);
    else date.setHours(0, 0, 0, 0);
    return date;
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
