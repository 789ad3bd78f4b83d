/*
 * Lists the shared trip links that match a chosen vehicle filter. The outer component owns the
 * filter form and the vehicle list and lays them out in a report card. The vkReport directive
 * passes a filter taken from that form to the inner list, which turns it into a query and
 * describes the columns for the table.
 */
import { ChangeDetectionStrategy, Component } from '@angular/core';

import type { SharedTripRow } from '../../entity';
import { type Column, emptyToDash, vehicleList } from '../ui-components';
import {
  ReportCardComponent,
  ReportDirective,
  ReportList,
  ReportTableComponent,
  type VehicleFilter,
  VehicleFilterComponent,
  reportQuery,
  timeText,
  vehicleFilter,
} from './frame';

/** The day stands first here. */
const dateText = (time: number) => emptyToDash(timeText(time, 'hh:mm:ss a dd,MMM yyyy'));

/**
 * Passes itself to the table through [of], so the table works with this object's columns and with
 * what it inherits from ReportList.
 */
@Component({
  selector: 'vk-share-trip-report-list',
  imports: [ReportTableComponent],
  template: ` <vk-report-table name="Shared Trip Report" [of]="this" /> `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ShareTripReportListComponent extends ReportList<SharedTripRow, VehicleFilter> {
  /**
   * Of the link only the first 20 characters are shown, so one of 60 characters loses its last 40.
   * A row without a url gives undefined rather than an error, and emptyToDash deals with that.
   */
  readonly columns: Column<SharedTripRow>[] = [
    { header: 'Vehicle Name', text: (share) => emptyToDash(share.vehicleDisplayName) },
    { header: 'From Date', text: ({ startDate }) => dateText(startDate) },
    { header: 'To Date', text: ({ endDate }) => dateText(endDate) },
    { header: 'Created Date', text: ({ createdTime }) => dateText(createdTime) },
    // Who has the whole link sees the vehicle.
    { header: 'Shared Link', text: ({ url }) => emptyToDash(url?.slice(0, 20)) },
    { header: 'Status', text: ({ status }) => emptyToDash(status) },
  ];

  /**
   * The form's filter is not sent as it stands; reportQuery turns it into the request first.
   */
  fetch(filter: VehicleFilter) {
    return this.client.fetchShareTripReport(reportQuery(filter));
  }
}

/** The links by which others may see a vehicle. */
@Component({
  selector: 'vk-share-trip-report',
  imports: [
    ReportCardComponent,
    ReportDirective,
    ShareTripReportListComponent,
    VehicleFilterComponent,
  ],
  template: `
    <vk-report-card
      hint="Please select a Date Range to view report"
      [form]="form"
      [choices]="[vehicles]"
    >
      <vk-vehicle-filter [of]="form" [vehicles]="vehicles" />
      <vk-share-trip-report-list *vkReport="let filter of form" [filter]="filter" />
    </vk-report-card>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ShareTripReportComponent {
  /**
   * One form object serves the card, the filter fields and vkReport, so all three work on the same
   * choice.
   */
  protected readonly form = vehicleFilter();
  protected readonly vehicles = vehicleList();
}
