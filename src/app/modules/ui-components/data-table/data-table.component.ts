import { NgTemplateOutlet, formatNumber } from '@angular/common';
import {
  ChangeDetectionStrategy,
  Component,
  Directive,
  ErrorHandler,
  Injector,
  type OnInit,
  TemplateRef,
  booleanAttribute,
  computed,
  contentChildren,
  effect,
  inject,
  input,
  linkedSignal,
  model,
  signal,
} from '@angular/core';

import type { Id } from '../../../entity';
import { type ListPlace, SignedInSession } from '../../../utils';
import { PagerComponent } from '../pager/pager.component';
import { type Cell, isNumber, textOf } from './cell';
import { type Column, cellOf } from './column';
import { LateTexts } from './late-texts';
import { type HeaderGroup, type TableFile, copyTable, saveCsv, saveExcel } from './table-file';
import { RowButtonsComponent } from './row-buttons.component';
import { SidewaysDirective } from './sideways.directive';
import { printTable } from './table-print';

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
  copy: { label: 'Copy', icon: 'fa-files-o', run: copyTable },
};
export type ExportKind = keyof typeof EXPORTS;

const ROWS_AT_A_TIME = 250;

/** The browser's own `NumberFormat` takes 20 ms to get ready, and longer on a phone. */
export const countText = (rows: number) => formatNumber(rows, 'en-US');

interface Sorting {
  header: string;
  descending: boolean;
}

/**
 * Rows as a table with a pager, on narrow windows as cards. A table that is hidden for a while keeps
 * its page. A report has export buttons; a list to `browse` has a search box, page lengths and headers
 * that sort.
 */
@Component({
  selector: 'vk-data-table',
  imports: [NgTemplateOutlet, PagerComponent, RowButtonsComponent, SidewaysDirective],
  templateUrl: './data-table.component.html',
  styleUrl: './data-table.component.scss',
  host: { '[attr.data-cards]': 'cards()' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class DataTableComponent<Row> implements OnInit {
  private readonly errorHandler = inject(ErrorHandler);
  private readonly injector = inject(Injector);
  private readonly session = inject(SignedInSession);

  readonly columns = input.required<Column<Row>[]>();
  readonly rows = input.required<readonly Row[]>();
  /** Title of the print and name of the files. */
  readonly name = input('Report');
  readonly exports = input<ExportKind[]>([]);
  /** A line above the headers of the CSV and Excel files, which also names them. */
  readonly heading = input<string>();
  /** Where these are only the first rows of many, this says so in the names and heads of the files. */
  readonly part = input<string>();
  /** Windows up to this width show each row as a card. With 0 none do: the table scrolls sideways. */
  readonly cards = input<1025 | 760 | 0>(1025);
  readonly browse = input(false, { transform: booleanAttribute });
  /** The messages of its feature keep search, order and page for when the user comes back. */
  readonly keep = input<ListPlace>();
  readonly empty = input('No data available');
  readonly pageSize = model(10);

  protected readonly pageLengths = [10, 25, 50, 100];
  protected readonly isNumber = isNumber;
  protected readonly search = signal('');
  protected readonly sorting = signal<Sorting | null>(null);
  protected readonly busy = signal<ExportKind | null>(null);
  protected readonly isCopied = signal(false);

  protected readonly buttons = computed(() =>
    this.exports().map((kind) => ({ kind, ...EXPORTS[kind] })),
  );

  /** The headings over neighbouring columns, if there are any. */
  protected readonly groups = computed(() => {
    const groups: HeaderGroup[] = [];
    for (const { group: name } of this.columns()) {
      if (groups.length && groups.at(-1)?.name === name) groups.at(-1)!.span++;
      else groups.push({ name, span: 1 });
    }
    return groups.some(({ name }) => name) ? groups : [];
  });

  private readonly rowId = computed(() => this.columns().find(({ idOf }) => idOf)?.idOf);

  /** A row with its place in the whole answer, which some columns show. */
  private readonly all = computed(() => this.rows().map((row, index) => ({ row, index })));

  private readonly found = computed(() => {
    const wanted = this.search().trim().toLowerCase();
    if (!wanted) return this.all();
    return this.all().filter(({ row, index }) =>
      this.columns().some((column) => this.text(column, row, index).toLowerCase().includes(wanted)),
    );
  });

  protected readonly sorted = computed(() => {
    const sorting = this.sorting();
    const column = this.columns().find(({ header }) => header === sorting?.header);
    if (!sorting || !column) return this.found();
    const { compare } = new Intl.Collator('en-US', { numeric: true, sensitivity: 'base' });
    const direction = sorting.descending ? -1 : 1;
    return this.found()
      .map((entry) => ({ entry, cell: this.cell(column, entry.row, entry.index) }))
      .sort(({ cell: a }, { cell: b }) => {
        const more = typeof a === 'object' && typeof b === 'object' ? a.value - b.value : 0;
        return direction * (more || compare(textOf(a), textOf(b)));
      })
      .map(({ entry }) => entry);
  });

  /** Then the first page of a long report needn't wait for the rest. */
  private readonly isAsReceived = computed(() => !this.search().trim() && !this.sorting());
  protected readonly total = computed(() =>
    this.isAsReceived() ? this.rows().length : this.sorted().length,
  );

  private readonly chosenPage = linkedSignal<unknown, number>({
    source: () => [this.search(), this.sorting(), this.pageSize()],
    computation: () => 1,
  });
  /** Rows that were read anew leave the reader where he is, as far as there is such a page. */
  private readonly page = computed(() =>
    Math.max(1, Math.min(this.chosenPage(), Math.ceil(this.total() / this.pageSize()))),
  );
  protected readonly pages = computed(() => ({
    page: this.page,
    pageSize: this.pageSize(),
    totalRecords: this.total,
    getPage: (page: number) => this.chosenPage.set(page),
  }));
  private readonly start = computed(() => (this.page() - 1) * this.pageSize());
  protected readonly shown = computed(() => {
    const [start, end] = [this.start(), this.start() + this.pageSize()];
    if (!this.isAsReceived()) return this.sorted().slice(start, end);
    return this.rows()
      .slice(start, end)
      .map((row, index) => ({ row, index: start + index }));
  });
  protected readonly range = computed(() => {
    const end = this.start() + this.shown().length;
    const all = (this.part() ? 'the first ' : '') + countText(this.total());
    return `${countText(this.start() + 1)}–${countText(end)} of ${all}`;
  });

  private readonly lateTexts = new LateTexts<Row>(this.shown);
  private readonly cells = contentChildren(CellDirective);
  protected readonly templates = computed(
    () => new Map(this.cells().map((cell) => [cell.vkCell(), cell.template])),
  );

  constructor() {
    effect((onCleanup) => {
      const asking = this.lateTexts.ask(this.columns(), this.rows());
      onCleanup(() => asking.unsubscribe());
    });
  }

  ngOnInit(): void {
    const place = this.keep()?.place(this.place());
    if (!place) return;
    const { search, sorting, pageSize, page } = place();
    this.search.set(search);
    this.sorting.set(sorting);
    this.pageSize.set(pageSize);
    this.chosenPage.set(page);
    effect(() => place.set(this.place()), { injector: this.injector });
  }

  protected idOf(row: Row): Id | undefined {
    return this.rowId()?.(row);
  }

  protected text(column: Column<Row>, row: Row, index: number): string {
    return textOf(this.cell(column, row, index));
  }

  protected isAtEnd(column: Column<Row>): boolean {
    return column.align === 'end' || !!column.number;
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
      await EXPORTS[kind].run(this.file());
      this.isCopied.set(kind === 'copy');
    } catch (error) {
      this.errorHandler.handleError(error);
    } finally {
      this.busy.set(null);
    }
  }

  private place() {
    return {
      search: this.search(),
      sorting: this.sorting(),
      pageSize: this.pageSize(),
      page: this.chosenPage(),
    };
  }

  private cell(column: Column<Row>, row: Row, index: number): Cell {
    return cellOf(column, row, index) || this.lateTexts.get(column.header, row);
  }

  /** All rows, not only those of the page, as they are shown now. */
  private file(): TableFile {
    const isWanted = this.session.watch();
    const [name, heading] = [this.name(), this.heading()];
    const late = this.lateTexts.isAsking && 'some addresses missing';
    const part = [this.part(), late].filter(Boolean).join(', ');
    return {
      name: part ? `${name} - ${part}` : name,
      heading: part ? `${heading ?? name} - ${part}` : heading,
      part,
      headers: this.columns().map(({ header }) => header),
      groups: this.groups(),
      lots: this.lots(this.columns(), this.sorted(), isWanted),
      isWanted,
    };
  }

  private *lots(
    columns: Column<Row>[],
    entries: { row: Row; index: number }[],
    isWanted: () => boolean,
  ) {
    for (let start = 0; start < entries.length && isWanted(); start += ROWS_AT_A_TIME) {
      const lot = entries.slice(start, start + ROWS_AT_A_TIME);
      yield lot.map(({ row, index }) => columns.map((column) => this.cell(column, row, index)));
    }
  }
}
