import type { RoleKey } from '../../src/app/entity';
import { nothing, refuse } from '../core/answers';
import { clock, DAY, HOUR } from '../core/clock';
import { anyText, instant, optional, read, record } from '../core/fields';
import type { Service } from '../core/services';
import { page } from '../core/table';
import type { UserRow } from '../users';

/** What a report is asked for. Each report says which of it must be there. */
export interface Query {
  user: UserRow;
  /** The vehicle, driver or status asked for. */
  key: Record<string, unknown>;
  searchText: string;
  fromDate?: number;
  toDate?: number;
  /** The address at which the service was asked. */
  host?: string;
}

const BODY = {
  page: anyText,
  pageSize: anyText,
  searchParameter: optional(record),
  searchText: anyText,
  fromDate: optional(instant),
  toDate: optional(instant),
};

/** Adds the report at `reports/{name}` for users who may see it. */
export function report(
  api: Service,
  name: string,
  role: RoleKey,
  rows: (query: Query) => object[],
): void {
  api.post(`reports/${name}`, role, ({ user, body, headers: { host } }) => {
    const { page: p, pageSize: ps, searchParameter: key = {}, ...query } = read(body, BODY);
    return page({ p, ps }, rows({ user, key, host, ...query }));
  });
}

/** From and To, at most `days` calendar days apart. */
export function windowOf(
  { fromDate, toDate }: Pick<Query, 'fromDate' | 'toDate'>,
  days = 30,
): [from: number, to: number] {
  if (!fromDate || !toDate) {
    return refuse('Please choose a date range');
  }
  // The last day counts whole, and an hour more when the clocks go back.
  if (toDate - fromDate > (days + 1) * DAY + HOUR) {
    refuse(`A report covers ${days} days at most`);
  }
  // The last day may not be over, and nobody tells of what lies ahead.
  const until = Math.min(toDate, clock.now());
  return fromDate <= until ? [fromDate, until] : nothing();
}

/** Hours, minutes and seconds, such as "26:03:09": the difference of the two times as they are shown. */
export function timeBetween(start: number, end: number): string {
  const seconds = Math.floor(end / 1000) - Math.floor(start / 1000);
  return [seconds / 3600, (seconds / 60) % 60, seconds % 60]
    .map((part) => `${Math.floor(part)}`.padStart(2, '0'))
    .join(':');
}

export const round = (value: number, digits = 2) => Number(value.toFixed(digits));
