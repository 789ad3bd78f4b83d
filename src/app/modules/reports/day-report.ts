/*
 * Lists a vehicle's trips as a table or as cards and opens one of them on the map or as a speed
 * graph. Both views of the list emit the same two events, and the dashboard answers them with a
 * window made from the row's times and the filter's vehicle. Map and graph take turns: asking for
 * one puts the other away, and a new submit puts away both. While a graph is shown, the card with
 * the list is hidden.
 */
import { ChangeDetectionStrategy, Component, inject, output, viewChild } from '@angular/core';
import { filter } from 'rxjs';

import type { TripReportRow, TripWindowRequest } from '../../entity';
import { UserService } from '../../utils';
import { ReportsManagerService } from '../backend/services';
import { type Column, latest, vehicleList } from '../ui-components';
import {
  ReportCardComponent,
  ReportDirective,
  ReportList,
  ReportTableComponent,
  type VehicleFilter,
  VehicleFilterComponent,
  reportQuery,
  vehicleFilter,
} from './frame';
import { SpeedGraphComponent } from './speed-graph';
import { TripCardsComponent } from './trip-cards.component';
import { startOf, tripColumns } from './trip-columns';
import { TripViewerComponent } from './trip-viewer';

@Component({
  selector: 'vk-day-report-list',
  imports: [ReportTableComponent, TripCardsComponent],
  template: `
    <vk-report-table wideOnly name="Day Report" empty="No Data available" [of]="this">
      <ng-template let-trips>
        <vk-trip-cards
          [trips]="trips"
          (currentReport)="currentReport.emit($event)"
          (showGraph)="showGraph.emit($event)"
        />
      </ng-template>
    </vk-report-table>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class DayReportListComponent extends ReportList<TripReportRow, VehicleFilter> {
  /**
   * Fed from two places, the marker column of the table and the cards in the template.
   */
  readonly currentReport = output<TripReportRow>();
  readonly showGraph = output<TripReportRow>();

  /**
   * The roles are read once, as the list is built, so a later change of roles does not alter its
   * columns. The inject call has to stay in this initializer, since it works only during
   * construction. If getRoles gives nothing, the test is undefined and the driver's column is left
   * out.
   */
  readonly columns: Column<TripReportRow>[] = [
    ...(inject(UserService).getRoles()?.includes('DAY_REPORT_DRIVER_NAME')
      ? [{ header: 'Driver Name', text: ({ driverName }: TripReportRow) => driverName }]
      : []),
    ...tripColumns((trip) => this.currentReport.emit(trip)),
    {
      header: 'Graph',
      icon: 'fa-bar-chart',
      // Emits the bare row; the vehicle's id is added by the dashboard, which knows the filter.
      press: (trip) => this.showGraph.emit(trip),
      nameOf: startOf,
    },
  ];

  fetch(filter: VehicleFilter) {
    return this.client.fetchDayReportRoadApi(reportQuery(filter));
  }
}

/** The trips of a vehicle: as a table, on the map, and how fast it was. */
@Component({
  selector: 'vk-day-report-dashboard',
  imports: [
    DayReportListComponent,
    ReportCardComponent,
    ReportDirective,
    SpeedGraphComponent,
    TripViewerComponent,
    VehicleFilterComponent,
  ],
  template: `
    <vk-report-card
      hint="Please select a vehicle to view report"
      [form]="form"
      [choices]="[vehicles]"
      [hidden]="graph.value()"
      (submit)="graph.clear(); viewer().forget()"
    >
      <vk-vehicle-filter [of]="form" [vehicles]="vehicles" />
      <vk-day-report-list
        *vkReport="let filter of form"
        [filter]="filter"
        (currentReport)="openTrip($event, filter)"
        (showGraph)="graph.ask(windowOf($event, filter)); viewer().forget()"
      />
    </vk-report-card>
    @if (graph.value(); as trace) {
      <vk-speed-graph [trip]="trace" (closed)="graph.clear()" />
    }
    <vk-trip-viewer />
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class DayReportDashboardComponent {
  private readonly client = inject(ReportsManagerService);

  protected readonly form = vehicleFilter();
  protected readonly vehicles = vehicleList();
  protected readonly viewer = viewChild.required(TripViewerComponent);
  /**
   * An answer without positions is dropped, so the graph gets no value and the list is not hidden
   * for nothing.
   */
  protected readonly graph = latest((window: TripWindowRequest) =>
    this.client.fetchNearestdetails(window).pipe(filter(({ data }) => data.length > 0)),
  );

  protected openTrip(row: TripReportRow, filter: VehicleFilter): void {
    // The map that was asked for last wins over a graph that is still on its way.
    this.graph.clear();
    // The filter holds the id as text, so deviceId is turned into text too; a strict comparison of
    // the number 42 with the string 42 would fail. The list may have no value yet, and then no
    // vehicle is found.
    const vehicle = this.vehicles
      .value()
      ?.find(({ deviceId }) => String(deviceId) === filter.uniqueId);
    // The row travels along as the summary. The label reads like Bus 7 - 1234, with empty text for
    // a missing half, and is undefined if the vehicle was not found.
    this.viewer().open({
      ...this.windowOf(row, filter),
      equipmentType: row.equipmentType,
      label: vehicle && `${vehicle.vehicleDisplayName ?? ''} - ${vehicle.vehicleNumber ?? ''}`,
      summary: row,
    });
  }

  /**
   * Takes the vehicle from the filter that the list was given, not from the form, where another
   * one may be selected by now. Used for the map and the graph alike, so both cover the same
   * stretch of time.
   */
  protected windowOf(row: TripReportRow, { uniqueId }: VehicleFilter): TripWindowRequest {
    return { uniqueId, startTime: row.tripStartTime, endTime: row.tripEndTime };
  }
}
