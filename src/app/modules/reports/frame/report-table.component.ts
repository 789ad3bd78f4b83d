import { NgTemplateOutlet } from '@angular/common';
import {
  ChangeDetectionStrategy,
  Component,
  ElementRef,
  type OnInit,
  TemplateRef,
  afterNextRender,
  booleanAttribute,
  computed,
  contentChild,
  inject,
  input,
  signal,
} from '@angular/core';
import { filter } from 'rxjs';

import { mediaQuery } from '../../../utils';
import {
  DataTableComponent,
  type ExportKind,
  LoadStateComponent,
  countText,
  latest,
} from '../../ui-components';
import type { ReportList } from './report-list';

/** The rows of a report. It asks for them once: another filter has a table of its own. */
@Component({
  selector: 'vk-report-table',
  imports: [DataTableComponent, LoadStateComponent, NgTemplateOutlet],
  template: `
    @if (rows.value(); as page) {
      @if (part(); as text) {
        <p class="text-warning"><i class="fa fa-warning" aria-hidden="true"></i> {{ text }}</p>
      }
      <vk-data-table
        [class.nomobile]="wideOnly()"
        [name]="title()"
        [heading]="heading()"
        [part]="part()"
        [exports]="exports()"
        [cards]="cards()"
        [columns]="of().columns"
        [rows]="page.records ?? []"
      />
      @if (narrow() && isNarrow()) {
        <ng-container
          [ngTemplateOutlet]="narrow()!"
          [ngTemplateOutletContext]="{ $implicit: page.records ?? [] }"
        />
      }
    } @else if (rows.isUnanswered()) {
      <vk-load-state failed="The report could not be loaded." [of]="attempt" />
    } @else {
      <h2 class="report-note">{{ empty() }}</h2>
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ReportTableComponent<Row, Filter> implements OnInit {
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;

  readonly of = input.required<ReportList<Row, Filter>>();
  /** Begins the title of the print and the name of the files. */
  readonly name = input.required<string>();
  /** Shows when there is nothing to report. */
  readonly empty = input('No data available');
  /** A line above the headers of the CSV and Excel files, which also names them. */
  readonly heading = input<string>();
  readonly exports = input<ExportKind[]>(['print', 'csv', 'excel']);
  /** Up to this width each row is a card. */
  readonly cards = input<1025 | 760 | 0>(0);
  /** Narrow windows have no table, but what the template inside makes of the rows, if there is one. */
  readonly wideOnly = input(false, { transform: booleanAttribute });

  /** With what the filter says, as two reports of one kind are only told apart by that. */
  protected readonly title = signal('');
  protected readonly narrow = contentChild(TemplateRef);
  protected readonly isNarrow = mediaQuery('(max-width: 1025px)');
  // An answer without a list is a table without rows; an empty list is none at all.
  protected readonly rows = latest(() =>
    this.of()
      .fetch(this.of().filter())
      .pipe(filter(({ records }) => !records || records.length > 0)),
  );
  /** The filter may have changed since: another try is another submit. */
  protected readonly attempt = {
    state: this.rows.state,
    retry: () => {
      const form = this.element.closest('vk-report-card')!.querySelector('form')!;
      // "Try again" is about to go, and the table comes after this one.
      form.querySelector<HTMLElement>('[type=submit]')?.focus();
      form.requestSubmit();
    },
  };
  /** The server may have more rows than were asked for. */
  protected readonly part = computed(() => {
    const { records = [], totalRecords = 0 } = this.rows.value() ?? {};
    return totalRecords > records.length
      ? `Only the first ${countText(records.length)} of ${countText(totalRecords)} rows`
      : undefined;
  });

  constructor() {
    // The fields get their labels while the page is drawn.
    afterNextRender({
      read: () => {
        const labels = this.element.closest('vk-report-card')?.querySelectorAll('form label') ?? [];
        this.title.set([this.name(), ...[...labels].map(choiceOf).filter(Boolean)].join(' - '));
      },
    });
  }

  ngOnInit(): void {
    this.rows.ask();
  }
}

/** What stands in the field of a label, as the user reads it. */
function choiceOf(label: Element): string {
  const field = (label as HTMLLabelElement).control as HTMLInputElement | HTMLSelectElement;
  const text = 'selectedOptions' in field ? field.selectedOptions[0]?.text : field.value;
  return (text ?? '').replace(/\s+/g, ' ').trim();
}
