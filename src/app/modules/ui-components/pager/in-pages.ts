import { type Signal, type WritableSignal, computed, signal } from '@angular/core';

/**
 * A list that is there as a whole, in pages which a `vk-pager` turns: drawn at once, thousands of rows
 * would hold up the window. `place` may keep the page for when the user comes back.
 */
export function inPages<Row>(
  all: Signal<readonly Row[]>,
  pageSize: number,
  place?: () => WritableSignal<number>,
) {
  const here = signal(1);
  const chosen = place ?? (() => here);
  const totalRecords = computed(() => all().length);
  // The list may have become shorter.
  const page = computed(() =>
    Math.max(1, Math.min(chosen()(), Math.ceil(totalRecords() / pageSize))),
  );
  const start = computed(() => (page() - 1) * pageSize);
  return {
    page,
    pageSize,
    totalRecords,
    /** How many rows stand on the pages before. */
    start,
    rows: computed(() => all().slice(start(), start() + pageSize)),
    getPage: (wanted: number) => chosen().set(wanted),
  };
}
