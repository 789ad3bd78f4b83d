import { type Observable, map } from 'rxjs';

import type { PaginationRequest, PaginationResponse } from '../../../entity';
import { type Latest, latest } from '../latest/latest';

const EVERYTHING = { page: 0, pageSize: 10_000, searchText: '', sort: {}, searchParameter: {} };

/** All rows of a list that the server pages, asked for at once: for a drop-down, say. */
export function wholeList<Row>(
  request: (everything: PaginationRequest) => Observable<PaginationResponse<Row>>,
): Latest<void, Row[]> {
  const list = latest(() => request(EVERYTHING).pipe(map(({ records }) => records)));
  list.ask();
  return list;
}
