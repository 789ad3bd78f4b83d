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
  const total = computed(() => all().length);
  // The list may have become shorter.
  const page = computed(() => Math.max(1, Math.min(chosen()(), Math.ceil(total() / pageSize))));
  const start = computed(() => (page() - 1) * pageSize);
  return {
    /** Counted from 1. */
    page,
    pageSize,
    total,
    /** How many rows stand on the pages before. */
    start,
    rows: computed(() => all().slice(start(), start() + pageSize)),
    turnTo: (wanted: number) => chosen().set(wanted),
  };
}
