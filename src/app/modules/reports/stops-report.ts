/*
 * Lists the stops that match a chosen vehicle filter. The dashboard owns the form and the vehicle
 * list, and the card, the filter fields and the vkReport directive share them. The directive
 * passes a filter to the list component, which turns it into a query and describes how each row is
 * written.
 */
import { ChangeDetectionStrategy, Component } from '@angular/core';

import type { StopReportRow } from '../../entity';
import { type Column, vehicleList } from '../ui-components';
import {
  DAY,
  ReportCardComponent,
  ReportDirective,
  ReportList,
  ReportTableComponent,
  TIME,
  type VehicleFilter,
  VehicleFilterComponent,
  placeText,
  reportQuery,
  timeText,
  vehicleFilter,
} from './frame';

/**
 * The table receives this whole object through [of], so columns has to stay readable from outside
 * the class.
 */
@Component({
  selector: 'vk-stops-report-list',
  imports: [ReportTableComponent],
  template: `
    <vk-report-table name="Stop Report" empty="No Data available" [cards]="760" [of]="this" />
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class StopsReportListComponent extends ReportList<StopReportRow, VehicleFilter> {
  /**
   * The row number is not part of the data but comes from the index, so index 0 is shown as 1.
   */
  readonly columns: Column<StopReportRow>[] = [
    { header: 'S No.', label: 'S NO.', width: 48, number: (_, index) => index + 1 },
    {
      header: 'Location',
      // A stop is described by the trip that ended there: place, date and time all come from
      // trip_end fields. Date and time are one timestamp written in two formats.
      text: (stop) => placeText(stop.endAddress, stop.trip_end_lat, stop.trip_end_long),
    },
    { header: 'Date', text: (stop) => timeText(stop.trip_end_time, DAY) },
    { header: 'Time', text: (stop) => timeText(stop.trip_end_time, TIME) },
    { header: 'Duration', text: ({ stop_duration }) => stop_duration },
  ];

  /**
   * Uses the client inherited from ReportList, with the filter turned into a request by
   * reportQuery.
   */
  fetch(filter: VehicleFilter) {
    return this.client.fetchStopsReport(reportQuery(filter));
  }
}

/** Where a vehicle stood, and for how long. */
@Component({
  selector: 'vk-stops-report-dashboard',
  imports: [ReportCardComponent, ReportDirective, StopsReportListComponent, VehicleFilterComponent],
  template: `
    <vk-report-card
      hint="Please select a vehicle to view report"
      [form]="form"
      [choices]="[vehicles]"
    >
      <vk-vehicle-filter [of]="form" [vehicles]="vehicles" />
      <vk-stops-report-list *vkReport="let filter of form" [filter]="filter" />
    </vk-report-card>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class StopsReportDashboardComponent {
  protected readonly form = vehicleFilter();
  protected readonly vehicles = vehicleList();
}
