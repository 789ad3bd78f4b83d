import type { ReportKey, ReportRequest } from '../../../entity';

/** The filter of the reports on all vehicles. */
export interface WindowFilter {
  from: Date | null;
  to: Date | null;
}

/** That of the reports on one day, or a month. */
export type DayFilter = Pick<WindowFilter, 'from'>;

/** Asks for all rows of a report at once. */
export function reportQuery({
  from,
  to,
  ...searchParameter
}: Partial<WindowFilter> & ReportKey): ReportRequest {
  return {
    page: 0,
    pageSize: 10_000,
    searchParameter,
    searchText: '',
    sort: {},
    toDate: to?.getTime() ?? null,
    fromDate: from?.getTime() ?? null,
  };
}
