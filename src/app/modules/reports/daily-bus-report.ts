/*
 * Sets the planned times of each bus trip beside the actual ones, for one day. The day frame
 * supplies the filter and the list fetches the rows with it. A row whose marker is pressed travels
 * up as an event, and the dashboard turns it into a window for the map. That window follows the
 * timetable, while the duration in the table follows the actual times.
 */
import { ChangeDetectionStrategy, Component, output } from '@angular/core';

import type { DailyBusReportRow } from '../../entity';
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
  selector: 'vk-daily-bus-report-list',
  imports: [ReportTableComponent],
  template: `
    <vk-report-table
      wideOnly
      name="Daily Bus Attendance report"
      empty="No Data available"
      [of]="this"
    />
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class DailyBusReportListComponent extends ReportList<DailyBusReportRow, DayFilter> {
  /**
   * Emits the row as it came; tripOf picks the map's fields from it.
   */
  readonly currentReport = output<DailyBusReportRow>();

  readonly columns: Column<DailyBusReportRow>[] = [
    { header: 'Bus Route', width: 128, text: ({ busRoute }) => busRoute },
    { header: 'Shift', text: ({ shift }) => shift },
    { header: 'Bus No', text: ({ vehicleNumber }) => vehicleNumber },
    { header: 'Vehicle Name', text: ({ vehicleName }) => vehicleName },
    { header: 'Sch 1st Stop', width: 128, text: ({ firstStoppageName }) => firstStoppageName },
    { header: 'Sch St. Time', text: (trip) => clockText(trip.scheduledStartTime) },
    {
      header: 'Location at Sch St. Time',
      // An empty string counts as missing too, which a test for null alone would let through as a
      // blank cell.
      text: ({ locationAtStartTime }) => locationAtStartTime || 'Device Not Reachable',
    },
    {
      header: 'Actual St. Time',
      // The actual times bring a wording of their own to clockText, where the scheduled ones leave
      // it to its default.
      text: (trip) => clockText(trip.actualStartTime, 'Route Deviation'),
    },
    { header: 'Sch Arrival Time', text: (trip) => clockText(trip.scheduledEndTime) },
    {
      header: 'Location at Sch Arrival Time',
      text: ({ locationAtEndTime }) => locationAtEndTime || 'Device Not Reachable',
    },
    {
      header: 'Actual Arrival Time',
      text: (trip) => clockText(trip.actualEndTime, 'Route Deviation'),
    },
    { header: 'Total card Swipes', number: ({ userCount }) => userCount || 0 },
    { header: 'Total Distance (KM)', number: ({ distance }) => distance || 0, digits: '1.0-2' },
    {
      header: 'Trip Duration',
      align: 'end',
      // Measures the trip as driven, not as planned: with a schedule of 8:00 to 9:00 and a run
      // from 8:10 to 9:20, the span is 70 minutes, not 60.
      text: (trip) => spanText(trip.actualStartTime, trip.actualEndTime),
    },
    {
      header: 'Running History',
      icon: 'fa-map-marker',
      press: (trip) => this.currentReport.emit(trip),
      // The row's vehicle and shift tell its button from the others; a missing part becomes empty
      // text instead of the word null.
      nameOf: ({ vehicleName, shift }) => `${vehicleName ?? ''} ${shift ?? ''}`,
    },
  ];

  /**
   * Asks a different endpoint from the plain bus report, though with the same kind of filter.
   */
  fetch(filter: DayFilter) {
    return this.client.fetchDailyBusRdsReportApi(reportQuery(filter));
  }
}

/** The trips of the shift buses on one day, beside their timetable. */
@Component({
  selector: 'vk-daily-bus-report-dashboard',
  imports: [BusDayComponent, DailyBusReportListComponent],
  template: `
    <vk-bus-day #day>
      <ng-template let-filter>
        <vk-daily-bus-report-list [filter]="filter" (currentReport)="day.open(tripOf($event))" />
      </ng-template>
    </vk-bus-day>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class DailyBusReportDashboardComponent {
  /** As far as it was planned, wherever the bus went. */
  protected tripOf(trip: DailyBusReportRow) {
    // For a trip planned from 8:00 to 9:00 but driven from 8:10 to 9:20, the map is asked for 8:00
    // to 9:00, so the last 20 minutes lie outside it.
    const { uniqueId, scheduledStartTime, scheduledEndTime, equipmentType } = trip;
    return { uniqueId, startTime: scheduledStartTime, endTime: scheduledEndTime, equipmentType };
  }
}
