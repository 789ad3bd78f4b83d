import { NgTemplateOutlet } from '@angular/common';
import {
  ChangeDetectionStrategy,
  Component,
  Directive,
  ErrorHandler,
  TemplateRef,
  booleanAttribute,
  computed,
  contentChildren,
  inject,
  input,
  linkedSignal,
  model,
  signal,
} from '@angular/core';

import { PagerComponent } from '../pager/pager.component';
import { type Column, cellText } from './column';
import { type TableText, printTable, saveCsv, saveExcel } from './table-file';

/** Draws the cells of one column: `<ng-template vkCell="Graph" let-row>…</ng-template>`. */
@Directive({ selector: 'ng-template[vkCell]' })
export class CellDirective {
  readonly vkCell = input.required<string>();
  readonly template = inject<TemplateRef<unknown>>(TemplateRef);
}

const EXPORTS = {
  print: { label: 'Print', icon: 'fa-print', run: printTable },
  csv: { label: 'CSV', icon: 'fa-file-text-o', run: saveCsv },
  excel: { label: 'Excel', icon: 'fa-file-excel-o', run: saveExcel },
};
export type ExportKind = keyof typeof EXPORTS;

interface Sorting {
  header: string;
  descending: boolean;
}

/**
 * Rows as a table with a pager, on narrow windows as cards. A report has export buttons; a list to
 * `browse` has a search box, page lengths and headers that sort.
 */
@Component({
  selector: 'vk-data-table',
  imports: [NgTemplateOutlet, PagerComponent],
  templateUrl: './data-table.component.html',
  styleUrl: './data-table.component.scss',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class DataTableComponent<Row> {
  private readonly errorHandler = inject(ErrorHandler);

  readonly columns = input.required<Column<Row>[]>();
  readonly rows = input.required<readonly Row[]>();
  /** Title of the print and name of the files. */
  readonly name = input('Report');
  readonly exports = input<ExportKind[]>([]);
  readonly browse = input(false, { transform: booleanAttribute });
  readonly empty = input('No data available');
  /** A large number shows all rows at once. */
  readonly pageSize = model(10);

  protected readonly cellText = cellText<Row>;
  protected readonly pageLengths = [10, 25, 50, 100];
  protected readonly search = signal('');
  protected readonly sorting = signal<Sorting | null>(null);
  protected readonly busy = signal<ExportKind | null>(null);

  protected readonly buttons = computed(() =>
    this.exports().map((kind) => ({ kind, ...EXPORTS[kind] })),
  );

  /** A row with its place in the whole answer, which some columns show. */
  private readonly all = computed(() => this.rows().map((row, index) => ({ row, index })));

  private readonly found = computed(() => {
    const wanted = this.search().trim().toLowerCase();
    if (!wanted) return this.all();
    return this.all().filter(({ row, index }) =>
      this.columns().some((column) => cellText(column, row, index).toLowerCase().includes(wanted)),
    );
  });

  protected readonly sorted = computed(() => {
    const sorting = this.sorting();
    const column = this.columns().find(({ header }) => header === sorting?.header);
    if (!sorting || !column) return this.found();
    const { compare } = new Intl.Collator('en-US', { numeric: true, sensitivity: 'base' });
    const direction = sorting.descending ? -1 : 1;
    return this.found()
      .map((entry) => ({ entry, text: cellText(column, entry.row, entry.index) }))
      .sort((a, b) => direction * compare(a.text, b.text))
      .map(({ entry }) => entry);
  });

  private readonly chosenPage = linkedSignal<unknown, number>({
    source: () => [this.search(), this.sorting(), this.pageSize()],
    computation: () => 1,
  });
  /** Rows that were read anew leave the reader where he is, as far as there is such a page. */
  protected readonly page = computed(() =>
    Math.max(1, Math.min(this.chosenPage(), Math.ceil(this.sorted().length / this.pageSize()))),
  );
  private readonly start = computed(() => (this.page() - 1) * this.pageSize());
  protected readonly shown = computed(() =>
    this.sorted().slice(this.start(), this.start() + this.pageSize()),
  );
  protected readonly range = computed(() => {
    const number = new Intl.NumberFormat('en-US');
    const end = this.start() + this.shown().length;
    return `${number.format(this.start() + 1)}–${number.format(end)} of ${number.format(this.sorted().length)}`;
  });

  private readonly cells = contentChildren(CellDirective);
  protected readonly templates = computed(
    () => new Map(this.cells().map((cell) => [cell.vkCell(), cell.template])),
  );

  protected turnTo(page: number): void {
    this.chosenPage.set(page);
  }

  protected sortBy(header: string): void {
    this.sorting.update((old) => ({
      header,
      descending: old?.header === header && !old.descending,
    }));
  }

  protected direction(header: string): 'ascending' | 'descending' | null {
    const sorting = this.sorting();
    if (sorting?.header !== header) return null;
    return sorting.descending ? 'descending' : 'ascending';
  }

  protected async export(kind: ExportKind): Promise<void> {
    if (this.busy()) return;
    this.busy.set(kind);
    try {
      await EXPORTS[kind].run(this.asText());
    } catch (error) {
      this.errorHandler.handleError(error);
    } finally {
      this.busy.set(null);
    }
  }

  /** All rows, not only those of the page. */
  private asText(): TableText {
    const columns = this.columns();
    return {
      name: this.name(),
      headers: columns.map(({ header }) => header),
      rows: this.sorted().map(({ row, index }) => columns.map((c) => cellText(c, row, index))),
    };
  }
}
