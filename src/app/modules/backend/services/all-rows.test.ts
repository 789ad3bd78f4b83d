/*
 * Runs `allRows` with pages of two rows against small made-up services and compares the ids it
 * collects, in order. Each service is a function of the page asked for and the number of requests
 * so far, which lets its list change between requests.
 */
import { EMPTY, defer, lastValueFrom, of, throwError } from 'rxjs';

import type { PaginationRequest } from '../../../entity';
import { allRows } from './all-rows';

/** What a service answers to page after page; its list may change meanwhile. */
type Service = (page: number, count: number) => { ids: number[]; totalRecords?: number } | string;

const read = (service: Service) => {
  let count = 0;
  const answer = ({ page }: PaginationRequest) =>
    defer(() => {
      // Turns an endless loop of requests into a failed test instead of a hang.
      if (++count > 9) throw new Error('It asks on and on');
      const found = service(page, count);
      // "405" stands for an answer that completes without a value; any other text becomes the
      // error itself.
      if (typeof found === 'string') return found === '405' ? EMPTY : throwError(() => found);
      const records = found.ids.map((id) => ({ id }));
      return of({ page, records, totalRecords: found.totalRecords ?? records.length });
    });
  return lastValueFrom(allRows(answer, 'id', 2)).then((rows) => rows.map(({ id }) => id));
};

const ALL = [1, 2, 3, 4, 5];
const paged = (ids: number[], page: number) => ids.slice(2 * page, 2 * page + 2);

it.each<[string, Service, number[]]>([
  ['pages', (page) => ({ ids: paged(ALL, page), totalRecords: 5 }), ALL],
  ['pages without a total', (page) => (page < 3 ? { ids: paged(ALL, page) } : '405'), ALL],
  ['everything at once', () => ({ ids: ALL, totalRecords: 5 }), ALL],
  ['everything whatever the page, without a total', () => ({ ids: ALL }), ALL],
  ['the first page again and again', () => ({ ids: [1, 2], totalRecords: 5 }), [1, 2]],
  ['nothing', () => '405', []],
  [
    'a list that lost a row after its first page',
    (page, count) => {
      // Page 0 gives 1, 2 and page 1 of the shortened list gives 4, 5. Page 2 is empty with four
      // of five rows known, so reading restarts and finds 3, which therefore comes last.
      const ids = count === 1 ? ALL : ALL.slice(1);
      return { ids: paged(ids, page), totalRecords: ids.length };
    },
    [1, 2, 4, 5, 3],
  ],
])('reads a list to its end from a service that sends %s', async (_, service, expected) => {
  expect(await read(service)).toEqual(expected);
});

it('fails as a whole with any of its pages', async () => {
  const service: Service = (page) => (page ? 'down' : { ids: [1, 2], totalRecords: 5 });
  await expect(read(service)).rejects.toBe('down');
});
