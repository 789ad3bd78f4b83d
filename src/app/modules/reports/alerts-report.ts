/*
 * Shows a vehicle's alerts as a table below a filter form. The form's value reaches the list as
 * its filter, fetch turns that into a request, and the columns turn each row of the answer into
 * text. The list hands itself to the table, which reads the columns from it.
 */
import { ChangeDetectionStrategy, Component, inject } from '@angular/core';

import type { AlertReportRow } from '../../entity';
import { type Column, GoogleAddressPipe, emptyToDash, vehicleList } from '../ui-components';
import {
  DAY,
  ReportCardComponent,
  ReportDirective,
  ReportList,
  ReportTableComponent,
  TIME,
  type VehicleFilter,
  VehicleFilterComponent,
  reportQuery,
  timeText,
  vehicleFilter,
} from './frame';

@Component({
  selector: 'vk-alerts-report-list',
  imports: [ReportTableComponent],
  providers: [GoogleAddressPipe],
  template: ` <vk-report-table name="Alert Report" [cards]="760" [of]="this" /> `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class AlertsReportListComponent extends ReportList<AlertReportRow, VehicleFilter> {
  /**
   * Found because the component names the pipe among its providers; imports alone would offer it
   * to the template but not to inject.
   */
  private readonly addresses = inject(GoogleAddressPipe);

  /**
   * Date and Time are both cut from startTime, once with the DAY format and once with TIME.
   */
  readonly columns: Column<AlertReportRow>[] = [
    { header: 'Alert Type', text: ({ alertType }) => emptyToDash(alertType) },
    { header: 'Message', text: ({ message }) => emptyToDash(message) },
    { header: 'Date', text: (alert) => emptyToDash(timeText(alert.startTime, DAY)) },
    {
      header: 'Location',
      // The location that came with the row, without a dash for an empty one.
      text: ({ location }) => location,
      // The pipe gets the whole alert, not just its location text.
      later: (alert) => this.addresses.transform(alert),
    },
    { header: 'Time', text: (alert) => timeText(alert.startTime, TIME) },
    {
      header: 'Notification',
      wideOnly: true,
      text: (alert) => emptyToDash(alert.notificationType),
    },
    { header: 'Status', wideOnly: true, text: ({ status }) => emptyToDash(status) },
  ];

  fetch(filter: VehicleFilter) {
    return this.client.fetchAlertsReport(reportQuery(filter));
  }
}

/** What a vehicle's device warned of. */
@Component({
  selector: 'vk-alerts-report',
  imports: [
    AlertsReportListComponent,
    ReportCardComponent,
    ReportDirective,
    VehicleFilterComponent,
  ],
  template: `
    <vk-report-card
      hint="Please select a vehicle to view report"
      [form]="form"
      [choices]="[vehicles]"
    >
      <vk-vehicle-filter invalid="This field is required" [of]="form" [vehicles]="vehicles" />
      <vk-alerts-report-list *vkReport="let filter of form" [filter]="filter" />
    </vk-report-card>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class AlertsReportComponent {
  protected readonly form = vehicleFilter();
  /**
   * The same list serves the card as a choice and the filter as its options.
   */
  protected readonly vehicles = vehicleList();
}
