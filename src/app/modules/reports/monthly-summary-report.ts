/*
 * Shows the totals of each vehicle in a chosen date window, and supplies the columns for such
 * totals to other reports. A valid submit makes the list anew; its table asks for the rows once
 * and reads the columns that summaryColumns built.
 */
import { ChangeDetectionStrategy, Component } from '@angular/core';
import { FormGroup } from '@angular/forms';

import type { MonthlySummaryRow } from '../../entity';
import { type Column, DateWindowComponent, dateWindow, emptyToDash } from '../ui-components';
import {
  ReportCardComponent,
  ReportDirective,
  ReportList,
  ReportTableComponent,
  type WindowFilter,
  daysText,
  reportQuery,
} from './frame';

@Component({
  selector: 'vk-monthly-summary-report-list',
  imports: [ReportTableComponent],
  template: ` <vk-report-table name="Monthly Summary Report" [of]="this" /> `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class MonthlySummaryReportListComponent extends ReportList<MonthlySummaryRow, WindowFilter> {
  /**
   * With daysText a stop of 90,000,000 ms, which is 25 hours, reads "1 day(s)1 hr(s)0 min(s)". The
   * function stands further down, but its declaration is hoisted.
   */
  readonly columns = summaryColumns('Vehicle Registration number', daysText);

  fetch(filter: WindowFilter) {
    return this.client.fetchMonthlySummaryReport(reportQuery(filter));
  }
}

/** What each vehicle did in a month. */
@Component({
  selector: 'vk-monthly-summary-report',
  imports: [
    DateWindowComponent,
    MonthlySummaryReportListComponent,
    ReportCardComponent,
    ReportDirective,
  ],
  template: `
    <vk-report-card hint="Please select a Date Range to view report" [form]="form">
      <vk-date-window [of]="form.controls" />
      <vk-monthly-summary-report-list *vkReport="let filter of form" [filter]="filter" />
    </vk-report-card>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class MonthlySummaryReportComponent {
  protected readonly form = new FormGroup({ ...dateWindow() });
}

/** The day summary has them too. */
export function summaryColumns<Row extends MonthlySummaryRow>(
  registration: string,
  duration: (ms: number) => string,
): Column<Row>[] {
  // Callers differ in the header of the registration and in the format of durations; a change to
  // the rest shows in each of their reports.
  return [
    { header: 'Vehicle Name', text: ({ name }) => emptyToDash(name) },
    { header: registration, text: ({ regNumber }) => emptyToDash(regNumber) },
    { header: 'Idle Time', text: ({ idletime }) => duration(idletime) },
    { header: 'Stopped time', text: ({ stoptime }) => duration(stoptime) },
    { header: 'Duration/ Total Time', text: ({ totaltime }) => duration(totaltime) },
    {
      header: 'Average speed(km/h)',
      // An average of 0 becomes null and counts as missing: the cell reads "---- km/h", as the
      // unit stays.
      number: ({ avgSpeed }) => avgSpeed || null,
      unit: ' km/h',
      missing: '----',
    },
    {
      header: 'Distance',
      // Here 0 is a value: it reads "0.00 Km", while a missing distance reads "---- Km". 1234.567
      // is rounded to "1,234.57 Km".
      number: ({ distanceinkms }) => distanceinkms,
      digits: '1.2-2',
      unit: ' Km',
      missing: '----',
    },
  ];
}
