/*
 * Sums up each vehicle's day in a table and swaps the table for a speed graph when one is asked
 * for. A pressed row goes up to the component, which requests its positions. Once a graph has a
 * value, the card with the list is hidden and the graph is drawn; closing it or submitting the
 * form again clears that value and brings the card back.
 */
import { ChangeDetectionStrategy, Component, inject, output } from '@angular/core';
import { FormGroup } from '@angular/forms';
import { filter } from 'rxjs';

import type { DailySummaryRow } from '../../entity';
import { serverNow } from '../../utils';
import { ReportsManagerService } from '../backend/services';
import {
  type Column,
  DateWindowComponent,
  dateWindow,
  emptyToDash,
  latest,
} from '../ui-components';
import {
  ReportCardComponent,
  ReportDirective,
  ReportList,
  ReportTableComponent,
  TIME_AND_DAY,
  type WindowFilter,
  hoursText,
  reportQuery,
  timeText,
} from './frame';
import { summaryColumns } from './monthly-summary-report';
import { SpeedGraphComponent } from './speed-graph';

@Component({
  selector: 'vk-daily-summary-report-list',
  imports: [ReportTableComponent],
  template: ` <vk-report-table name="Day Summary Report" [of]="this" /> `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class DailySummaryReportListComponent extends ReportList<DailySummaryRow, WindowFilter> {
  readonly showGraph = output<DailySummaryRow>();

  /**
   * Shares its leading columns with the monthly report; the heading of the first and the way to
   * write durations are handed in.
   */
  readonly columns: Column<DailySummaryRow>[] = [
    ...summaryColumns<DailySummaryRow>('Vehicle Registration Number', hoursText),
    {
      header: 'Trip Start Time',
      text: ({ tripStartTime }) => emptyToDash(timeText(tripStartTime, TIME_AND_DAY)),
    },
    {
      header: 'Graph',
      icon: 'fa-bar-chart',
      // The list only reports the press, because the graph replaces the card around it and so has
      // to live in the parent.
      press: (row) => this.showGraph.emit(row),
      nameOf: ({ name }) => name,
    },
  ];

  fetch(filter: WindowFilter) {
    return this.client.fetchDailySummaryReport(reportQuery(filter));
  }
}

/** What each vehicle did in a day, and how fast. */
@Component({
  selector: 'vk-daily-summary-report',
  imports: [
    DailySummaryReportListComponent,
    DateWindowComponent,
    ReportCardComponent,
    ReportDirective,
    SpeedGraphComponent,
  ],
  template: `
    <vk-report-card
      hint="Please select a Date Range to view report"
      [form]="form"
      [hidden]="graph.value()"
      (submit)="graph.clear()"
    >
      <vk-date-window [of]="form.controls" />
      <vk-daily-summary-report-list
        *vkReport="let filter of form"
        [filter]="filter"
        (showGraph)="showGraph($event)"
      />
    </vk-report-card>
    @if (graph.value(); as trip) {
      <vk-speed-graph [trip]="trip" (closed)="graph.clear()" />
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class DailySummaryReportComponent {
  private readonly client = inject(ReportsManagerService);

  /**
   * The card and the window field work on the same controls, so a date picked in one is what the
   * other submits.
   */
  protected readonly form = new FormGroup({ ...dateWindow() });
  /**
   * Asks for the time from the trip's start until now. The server's clock is read anew at each
   * request, as text. An answer without positions is filtered out, so it sets no value and the
   * list stays in view instead of giving way to an empty graph.
   */
  protected readonly graph = latest(({ uniqueId, tripStartTime }: DailySummaryRow) =>
    this.client
      .fetchNearestdetails({ uniqueId, startTime: tripStartTime, endTime: `${serverNow()}` })
      .pipe(filter(({ data }) => data.length > 0)),
  );

  protected showGraph(row: DailySummaryRow): void {
    // A row without a uniqueId cannot be looked up, so pressing it sends no request.
    if (row.uniqueId) this.graph.ask(row);
  }
}
