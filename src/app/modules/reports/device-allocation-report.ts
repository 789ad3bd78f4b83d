import { ChangeDetectionStrategy, Component, computed, inject, input } from '@angular/core';
import { FormGroup } from '@angular/forms';

import type { DeviceAllocationRow } from '../../entity';
import { ReportsManagerService } from '../backend/services';
import { type Column, DateWindowComponent, dateWindow, emptyToDash } from '../ui-components';
import {
  ReportCardComponent,
  ReportDirective,
  ReportTableComponent,
  TIME_AND_DAY,
  type WindowFilter,
  reportQuery,
  timeText,
} from './frame';

@Component({
  selector: 'vk-device-allocation-report-list',
  imports: [ReportTableComponent],
  template: `
    <vk-report-table name="Device Allocation Report" [columns]="columns" [of]="report()" />
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class DeviceAllocationReportListComponent {
  private readonly client = inject(ReportsManagerService);

  readonly filter = input.required<WindowFilter>();

  protected readonly report = computed(() =>
    this.client.fetchDeviceAllocationReport(reportQuery(this.filter())),
  );
  protected readonly columns: Column<DeviceAllocationRow>[] = [
    { header: 'User Name', text: ({ userName }) => emptyToDash(userName) },
    { header: 'Coordinator', text: ({ parentUserName }) => emptyToDash(parentUserName) },
    { header: 'Device Name', text: ({ deviceName }) => emptyToDash(deviceName) },
    { header: 'Device IMEI Number', text: (device) => emptyToDash(device.deviceImeiNnumber) },
    {
      header: 'Date Allocation',
      text: (device) => emptyToDash(timeText(device.dateAllocation, TIME_AND_DAY)),
    },
  ];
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
  protected readonly form = new FormGroup({ ...dateWindow() });
}
