import { Directive, inject, input } from '@angular/core';
import type { Observable } from 'rxjs';

import type { ReportPage } from '../../../entity';
import { ReportsManagerService } from '../../backend/services';
import type { Column } from '../../ui-components';

/** What makes a report: its columns, and how it asks for its rows. A `vk-report-table` shows it. */
@Directive()
export abstract class ReportList<Row, Filter> {
  protected readonly client = inject(ReportsManagerService);

  readonly filter = input.required<Filter>();

  abstract readonly columns: Column<Row>[];
  abstract fetch(filter: Filter): Observable<ReportPage<Row>>;
}
