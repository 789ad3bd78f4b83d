import { type Observable, defaultIfEmpty, defer, of, switchMap } from 'rxjs';

import type { PaginationRequest, PaginationResponse } from '../../../entity';

/**
 * All rows of a list that the server pages, read to its last page: a part of them would pass for the
 * whole. If one page fails, all do. `key` names a row's id, by which it counts once.
 */
export function allRows<Row>(
  request: (page: PaginationRequest) => Observable<PaginationResponse<Row>>,
  key: keyof Row,
  pageSize = 10_000,
): Observable<Row[]> {
  return defer(() => {
    const rows = new Map<unknown, Row>();
    let total = 0;
    /** `atStart`: how many rows were known when page 0 was asked. */
    const readFrom = (page: number, atStart: number): Observable<Row[]> =>
      request({ page, pageSize, searchText: '', sort: {}, searchParameter: {} }).pipe(
        defaultIfEmpty({ page, records: [], totalRecords: 0 }),
        switchMap(({ records, totalRecords }) => {
          const known = rows.size;
          for (const row of records) rows.set(row[key] ?? JSON.stringify(row), row);
          total = Math.max(total, totalRecords);
          // Not every service tells the total: then it is that of the page.
          const isLast = records.length < pageSize || records.length < totalRecords;
          const mayHaveMore = rows.size < total || !isLast;
          if (mayHaveMore && rows.size > known) return readFrom(page + 1, atStart);
          // A row that was removed meanwhile moved another one to a page that was read already. A
          // service that knows no pages sends the first one again and again.
          const hasMoved = rows.size < total && page > 1 && rows.size > atStart;
          return hasMoved ? readFrom(0, rows.size) : of([...rows.values()]);
        }),
      );
    return readFrom(0, 0);
  });
}
