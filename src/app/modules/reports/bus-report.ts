/*
 * Tabulates one day's bus trips and lets each be opened on the map. The day frame supplies the
 * filter, and the list fetches and formats the rows. Pressing the marker of a row emits it; the
 * dashboard then reduces the row to what the map needs and passes it to the frame's open.
 */
import { ChangeDetectionStrategy, Component, output } from '@angular/core';

import type { BusReportRow } from '../../entity';
import type { Column } from '../ui-components';
import { BusDayComponent } from './bus-day.component';
import {
  type DayFilter,
  ReportList,
  ReportTableComponent,
  clockText,
  reportQuery,
  spanText,
} from './frame';

@Component({
  selector: 'vk-bus-report-list',
  imports: [ReportTableComponent],
  template: `
    <vk-report-table wideOnly name="Bus Attendance report" empty="No Data available" [of]="this" />
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class BusReportListComponent extends ReportList<BusReportRow, DayFilter> {
  /**
   * Carries the whole row, since the choice of fields for the map is left to the dashboard.
   */
  readonly currentReport = output<BusReportRow>();

  readonly columns: Column<BusReportRow>[] = [
    { header: 'Bus Route', width: 128, text: ({ name }) => name },
    { header: 'Bus No', text: ({ vehicleNumber }) => vehicleNumber },
    { header: 'Vehicle Name', text: ({ vehicleName }) => vehicleName },
    {
      header: 'First Stoppage Name',
      width: 128,
      text: ({ destinationAddress }) => destinationAddress,
    },
    { header: 'Shift', text: ({ shift }) => shift },
    { header: 'Company Arrival Time', text: (trip) => clockText(trip.companyArrivalTime) },
    { header: 'First Stoppage Start Time', text: (trip) => clockText(trip.firstStoppageStartTime) },
    { header: 'Trip Start Time', text: ({ tripStartTime }) => clockText(tripStartTime) },
    { header: 'Trip End Time', text: ({ tripEndTime }) => clockText(tripEndTime) },
    { header: 'Nos of User', number: ({ userCount }) => userCount },
    {
      header: 'Speed(km/h)',
      // A missing speed shows as 0. The digits allow up to two decimals and force none: 42.456
      // reads 42.46, and 40 stays 40.
      number: ({ speed }) => speed || 0,
      digits: '1.0-2',
      unit: ' km/h',
    },
    { header: 'Total Km', number: ({ distance }) => distance || 0, digits: '1.0-2' },
    {
      header: 'Duration',
      align: 'end',
      // Worked out here, from the start at the first stoppage to the arrival at the company: 7:30
      // to 8:45 spans 75 minutes. Trip Duration, next to it, is shown as the server sent it, so
      // the two may differ.
      text: (trip) => spanText(trip.firstStoppageStartTime, trip.companyArrivalTime),
    },
    { header: 'Trip Duration', align: 'end', text: ({ duration }) => duration },
    // No device tells it.
    { header: 'AC/Heater Status', text: () => 'NA' },
    {
      header: 'Running History',
      icon: 'fa-map-marker',
      press: (trip) => this.currentReport.emit(trip),
      // The empty strings keep the words null and undefined out of the name: Bus 7 without a shift
      // gives Bus 7 and a blank.
      nameOf: ({ vehicleName, shift }) => `${vehicleName ?? ''} ${shift ?? ''}`,
    },
  ];

  fetch(filter: DayFilter) {
    return this.client.fetchDailyBusReportApi(reportQuery(filter));
  }
}

/** The trips of the shift buses on one day. */
@Component({
  selector: 'vk-bus-report-dashboard',
  imports: [BusDayComponent, BusReportListComponent],
  template: `
    <vk-bus-day #day>
      <ng-template let-filter>
        <vk-bus-report-list [filter]="filter" (currentReport)="day.open(tripOf($event))" />
      </ng-template>
    </vk-bus-day>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class BusReportDashboardComponent {
  /**
   * The row's from and to become the viewer's startTime and endTime, so the map covers the trip's
   * own span and not the whole day of the filter.
   */
  protected tripOf({ uniqueId, from, to, equipmentType }: BusReportRow) {
    return { uniqueId, startTime: from, endTime: to, equipmentType };
  }
}
