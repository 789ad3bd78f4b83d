/*
 * Lists the devices allotted to users within a range of dates. The form's two dates become the
 * list's filter, and fetch turns them into the request. The list hands itself to the table, which
 * draws the rows by its columns; nothing flows back from the table to the form.
 */
import { ChangeDetectionStrategy, Component } from '@angular/core';
import { FormGroup } from '@angular/forms';

import type { DeviceAllocationRow } from '../../entity';
import { type Column, DateWindowComponent, dateWindow, emptyToDash } from '../ui-components';
import {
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
  selector: 'vk-device-allocation-report-list',
  imports: [ReportTableComponent],
  template: ` <vk-report-table name="Device Allocation Report" [of]="this" /> `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class DeviceAllocationReportListComponent extends ReportList<
  DeviceAllocationRow,
  WindowFilter
> {
  /**
   * Each text passes through emptyToDash, so that a gap in the data shows as a dash and not as a
   * blank cell. The property names have to match those of the row type, spelling included.
   */
  readonly columns: Column<DeviceAllocationRow>[] = [
    { header: 'User Name', text: ({ userName }) => emptyToDash(userName) },
    { header: 'Coordinator', text: ({ parentUserName }) => emptyToDash(parentUserName) },
    { header: 'Device Name', text: ({ deviceName }) => emptyToDash(deviceName) },
    { header: 'Device IMEI Number', text: (device) => emptyToDash(device.deviceImeiNnumber) },
    {
      header: 'Date Allocation',
      // Formatting comes first and the dash second: the check is made on the finished text, not on
      // the raw date.
      text: (device) => emptyToDash(timeText(device.dateAllocation, TIME_AND_DAY)),
    },
  ];

  fetch(filter: WindowFilter) {
    return this.client.fetchDeviceAllocationReport(reportQuery(filter));
  }
}

/** Which user was given which device. */
@Component({
  selector: 'vk-device-allocation-report',
  imports: [
    DateWindowComponent,
    DeviceAllocationReportListComponent,
    ReportCardComponent,
    ReportDirective,
  ],
  template: `
    <vk-report-card hint="Please select a Date Range to view report" [form]="form">
      <vk-date-window [of]="form.controls" />
      <vk-device-allocation-report-list *vkReport="let filter of form" [filter]="filter" />
    </vk-report-card>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class DeviceAallocationReportComponent {
  /**
   * The spread puts the controls themselves into the group, so the window field, which gets
   * form.controls, edits the very values that the card submits.
   */
  protected readonly form = new FormGroup({ ...dateWindow() });
}
