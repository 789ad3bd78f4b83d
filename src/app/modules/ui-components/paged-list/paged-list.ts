import { type Signal, type WritableSignal, computed, linkedSignal, signal } from '@angular/core';
import { type Observable, of, switchMap } from 'rxjs';

import type { PaginationRequest, PaginationResponse } from '../../../entity';
import { type LoadState, latest } from '../latest/latest';

/** A list of which the server sends one page at a time. Its requests end as those of `latest` do. */
export interface PagedList<Row> {
  readonly state: Signal<LoadState>;
  /** What is on show: while another page loads, the old one. */
  readonly rows: Signal<readonly Row[]>;
  /** Counted from 1. */
  readonly page: Signal<number>;
  readonly pageSize: number;
  readonly totalRecords: Signal<number>;
  /** It goes with every request as it stands in the box. */
  readonly searchText: WritableSignal<string>;
  getPage(page: number): Observable<never>;
  /** Shows the first page of the whole list. */
  clearSearch(): Observable<never>;
  retry(): void;
}

/** Made by a screen, which then asks for the first page; `vk-paged-list` draws what is around it. */
export function pagedList<Row>(
  request: (page: PaginationRequest) => Observable<PaginationResponse<Row>>,
  pageSize = 10,
): PagedList<Row> {
  const list = latest((wanted: PaginationRequest) =>
    request(wanted).pipe(
      // The text in the box may have fewer pages than the list before it.
      switchMap((answer) => {
        const last = Math.ceil(answer.totalRecords / pageSize) - 1;
        const isBeyond = !answer.records.length && last >= 0 && last < wanted.page;
        return isBeyond ? request({ ...wanted, page: last }) : of(answer);
      }),
    ),
  );
  const searchText = signal('');
  const state = computed(() =>
    list.state() === 'loaded' && !list.value()?.records.length ? 'empty' : list.state(),
  );
  const shown = linkedSignal<
    { isLoading: boolean; answer?: PaginationResponse<Row> },
    PaginationResponse<Row> | undefined
  >({
    source: () => ({ isLoading: list.state() === 'loading', answer: list.value() }),
    computation: ({ isLoading, answer }, last) => (isLoading ? last?.value : answer),
  });
  // The asked page at once, so that a quick second click goes on from there; then the answer's.
  const page = linkedSignal(() => (shown()?.page ?? 0) + 1);
  const getPage = (wanted: number) => {
    page.set(wanted);
    return list.ask({
      page: wanted - 1,
      pageSize,
      searchText: searchText(),
      sort: {},
      searchParameter: {},
    });
  };

  return {
    state,
    rows: computed(() => shown()?.records ?? []),
    page,
    pageSize,
    totalRecords: computed(() => shown()?.totalRecords ?? 0),
    searchText,
    getPage,
    clearSearch: () => {
      searchText.set('');
      return getPage(1);
    },
    retry: list.retry,
  };
}
