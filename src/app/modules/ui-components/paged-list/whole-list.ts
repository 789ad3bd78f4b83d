import type { Observable } from 'rxjs';

import type { PaginationRequest, PaginationResponse } from '../../../entity';
import { allRows } from '../../backend/services';
import { type Latest, afterCommands, latest } from '../latest/latest';

/** All rows of a list that the server pages, asked for at once: for a drop-down, say. */
export function wholeList<Row>(
  request: (page: PaginationRequest) => Observable<PaginationResponse<Row>>,
  key: keyof Row,
): Latest<void, Row[]> {
  const list = latest(() => allRows(request, key), afterCommands);
  list.ask();
  return list;
}
