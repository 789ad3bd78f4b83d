/*
 * Joins a form that holds just a date window to a table of device rows. A valid submit makes the
 * list anew with the form's raw value as its filter. The list then gives itself to the report
 * table, which calls fetch once and draws the columns. On the way reportQuery turns both dates
 * into epoch milliseconds, and as the form has no other controls the search parameter stays empty.
 */
import { ChangeDetectionStrategy, Component } from '@angular/core';
import { FormGroup } from '@angular/forms';

import type { DeviceSummaryRow } from '../../entity';
import {
  type Column,
  DateWindowComponent,
  dateWindow,
  emptyToDash,
  twoYears,
} from '../ui-components';
import {
  DAY,
  ReportCardComponent,
  ReportDirective,
  ReportList,
  ReportTableComponent,
  TIME_AND_DAY,
  type WindowFilter,
  reportQuery,
  timeText,
} from './frame';

@Component({
  selector: 'vk-device-summary-report-list',
  imports: [ReportTableComponent],
  template: ` <vk-report-table name="Device Summary Report" [cards]="760" [of]="this" /> `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class DeviceSummaryReportListComponent extends ReportList<DeviceSummaryRow, WindowFilter> {
  readonly columns: Column<DeviceSummaryRow>[] = [
    { header: 'Device Name', text: ({ deviceName }) => emptyToDash(deviceName) },
    { header: 'IMEI Number', label: 'Imei Number', text: ({ imei }) => emptyToDash(imei) },
    { header: 'Vehicle Name', text: (device) => emptyToDash(device.vehicleDisplayName) },
    { header: 'User Name', text: ({ userName }) => emptyToDash(userName) },
    {
      header: 'Installation Date',
      // timeText comes first, so that a device without the date ends as "----" like the other
      // empty cells.
      text: (device) => emptyToDash(timeText(device.installationDate, DAY)),
    },
    { header: 'Sim Number', text: ({ simNumber }) => emptyToDash(simNumber) },
    {
      header: 'Last Data Received',
      text: (device) => emptyToDash(timeText(device.lastDataRecived, TIME_AND_DAY)),
    },
  ];

  fetch(filter: WindowFilter) {
    return this.client.fetchDeviceSummaryReport(reportQuery(filter));
  }
}

/** The devices that were installed in a time of up to two years. */
@Component({
  selector: 'vk-device-summary-report',
  imports: [
    DateWindowComponent,
    DeviceSummaryReportListComponent,
    ReportCardComponent,
    ReportDirective,
  ],
  template: `
    <vk-report-card hint="Please select a Date Range to view report" [form]="form">
      <vk-date-window [of]="form.controls" [reach]="twoYears" [firstYear]="2016" />
      <vk-device-summary-report-list *vkReport="let filter of form" [filter]="filter" />
    </vk-report-card>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class DeviceSummaryReportComponent {
  /**
   * A template sees the members of its class, not the imports of the module.
   */
  protected readonly twoYears = twoYears;
  /**
   * The same limit goes to the controls here and to the fields by `reach`; change them together.
   */
  protected readonly form = new FormGroup({ ...dateWindow(twoYears) });
}
