import { type Signal, type WritableSignal, computed, linkedSignal, signal } from '@angular/core';
import { type Observable, of, switchMap } from 'rxjs';

import type { PaginationRequest, PaginationResponse } from '../../../entity';
import type { ListPlace } from '../../../utils';
import { type LoadState, afterCommands, latest } from '../latest/latest';
import type { Pages } from '../pager/pager.component';

/** A list of which the server sends one page at a time. Its requests end as those of `latest` do. */
export interface PagedList<Row> extends Pages {
  readonly state: Signal<LoadState>;
  /** What is on show: while another page loads, the old one. */
  readonly rows: Signal<readonly Row[]>;
  /** It goes with every request as it stands in the box. */
  readonly searchText: WritableSignal<string>;
  /** What was searched for last. */
  readonly sought: Signal<string>;
  /** The rows on show are earlier ones: they could not be read anew. */
  readonly isOld: Signal<boolean>;
  /** Without a number it is the page where the user was last, if the list is kept, else the first. */
  getPage(page?: number): Observable<never>;
  /** Shows the first page of the whole list. */
  clearSearch(): Observable<never>;
  /** The same, but what is being typed in the box stays: it was not searched for yet. */
  beginAnew(): void;
  /** Reads the rows on show anew, after one of them was changed, say. */
  refresh(): Observable<never>;
  /** After a failed search it is one for what stands in the box by now. */
  retry(): void;
}

type PageRequest<Row> = (page: PaginationRequest) => Observable<PaginationResponse<Row>>;

/** The wanted page, or the last one where the list has become too short for it. */
export function pageOrLast<Row>(
  request: PageRequest<Row>,
  wanted: PaginationRequest,
): Observable<PaginationResponse<Row>> {
  return request(wanted).pipe(
    switchMap((answer) => {
      const last = Math.ceil(answer.totalRecords / wanted.pageSize) - 1;
      const isBeyond = !answer.records.length && last >= 0 && last < wanted.page;
      return isBeyond ? request({ ...wanted, page: last }) : of(answer);
    }),
  );
}

const PAGE_SIZE = 10;

/**
 * Made by a screen, which then asks for a page; `vk-paged-list` draws what is around it. With the
 * messages of its feature search and page are there again when the user comes back.
 */
export function pagedList<Row>(request: PageRequest<Row>, messages?: ListPlace): PagedList<Row> {
  const start = { page: 1, searchText: '' };
  const place = messages?.place(start) ?? signal(start);
  const list = latest((wanted: PaginationRequest) => pageOrLast(request, wanted), afterCommands);
  const searchText = signal(place().searchText);
  const sought = signal(searchText().trim());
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
  const getPage = (wanted = place().page) => {
    page.set(wanted);
    sought.set(searchText().trim());
    place.set({ page: wanted, searchText: searchText() });
    return list.ask({
      page: wanted - 1,
      pageSize: PAGE_SIZE,
      searchText: sought(),
      sort: {},
      searchParameter: {},
    });
  };

  const clearSearch = () => {
    searchText.set('');
    return getPage(1);
  };

  return {
    state,
    rows: computed(() => shown()?.records ?? []),
    page,
    pageSize: PAGE_SIZE,
    totalRecords: computed(() => shown()?.totalRecords ?? 0),
    searchText,
    sought: sought.asReadonly(),
    isOld: list.isOld,
    getPage,
    clearSearch,
    beginAnew: () => {
      const typed = searchText().trim() === sought() ? '' : searchText();
      clearSearch();
      searchText.set(typed);
    },
    refresh: () => list.refresh(),
    retry: () => {
      if (sought() && sought() !== searchText().trim()) getPage(1);
      else list.retry();
    },
  };
}
