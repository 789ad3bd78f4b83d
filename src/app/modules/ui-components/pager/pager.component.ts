import { ChangeDetectionStrategy, Component, type Signal, computed, input } from '@angular/core';

import { beginAt } from '../../../utils';

/** A list in pages, such as `pagedList()` and `inPages()` make. */
export interface Pages {
  /** Counted from 1. */
  readonly page: Signal<number>;
  readonly pageSize: number;
  readonly totalRecords: Signal<number>;
  getPage(page: number): unknown;
}

/** Turns the pages of a list. One page alone shows nothing. */
@Component({
  selector: 'vk-pager',
  templateUrl: './pager.component.html',
  styleUrl: './pager.component.scss',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class PagerComponent {
  readonly of = input.required<Pages>();
  /** What holds the rows. Where it begins above the window, a new page brings its start into view. */
  readonly list = input<HTMLElement>();

  protected readonly page = computed(() => this.of().page());
  protected readonly pages = computed(() => {
    const { totalRecords, pageSize } = this.of();
    return Math.max(1, Math.ceil(totalRecords() / pageSize));
  });
  protected readonly numbers = computed(() => shownPages(this.page(), this.pages()));

  protected turnTo(page: number): void {
    this.of().getPage(page);
    const list = this.list();
    if (!list || list.getBoundingClientRect().top >= 0) return;
    list.scrollIntoView();
    beginAt(list);
  }
}

/** First, last and the pages around the current one; 0 stands for a gap. */
function shownPages(page: number, last: number): number[] {
  const near = [1, page - 1, page, page + 1, last].filter((n) => n >= 1 && n <= last);
  const numbers = [...new Set(near)].sort((a, b) => a - b);
  return numbers.flatMap((n, i) => {
    const gap = i ? n - numbers[i - 1] : 1;
    if (gap === 2) return [n - 1, n];
    return gap > 2 ? [0, n] : [n];
  });
}
