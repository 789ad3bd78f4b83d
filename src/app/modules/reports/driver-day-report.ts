/*
 * Lists the trips of a chosen driver in a date window and opens one of them in a viewer. The list
 * emits a trip through its output, and the dashboard maps it with tripOf before the viewer gets
 * it. The viewer stands outside the report card, so it outlives the lists that submits replace;
 * that is why a submit tells it to forget its trip.
 */
import { ChangeDetectionStrategy, Component, inject, output } from '@angular/core';
import { FormGroup, ReactiveFormsModule } from '@angular/forms';

import type { TripReportRow } from '../../entity';
import { DriverManagerService } from '../backend/services';
import {
  type Column,
  DateWindowComponent,
  FieldComponent,
  RecordSelectComponent,
  dateWindow,
  wholeList,
} from '../ui-components';
import {
  ReportCardComponent,
  ReportDirective,
  ReportList,
  ReportTableComponent,
  type WindowFilter,
  reportQuery,
  requiredChoice,
} from './frame';
import { tripColumns } from './trip-columns';
import { TripViewerComponent } from './trip-viewer';

@Component({
  selector: 'vk-driver-day-report-list',
  imports: [ReportTableComponent],
  template: ` <vk-report-table name="Driver Day Report" empty="No Data available" [of]="this" /> `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class DriverDayReportListComponent extends ReportList<
  TripReportRow,
  WindowFilter & { driverId: string }
> {
  readonly currentReport = output<TripReportRow>();

  /**
   * The vehicle comes first, as it can differ from trip to trip. The shared trip columns report a
   * trip by a callback, which becomes the output here.
   */
  readonly columns: Column<TripReportRow>[] = [
    { header: 'Vehicle Name', text: ({ vehicleName }) => vehicleName },
    ...tripColumns((trip) => this.currentReport.emit(trip)),
  ];

  /**
   * reportQuery takes the dates out and leaves the rest as search parameter: driver "7" is sent as
   * { driverId: '7' }.
   */
  fetch(filter: WindowFilter & { driverId: string }) {
    return this.client.fetchDriverDayReport(reportQuery(filter));
  }
}

/** The trips of a driver, whichever vehicle it was. */
@Component({
  selector: 'vk-driver-day-report-dashboard',
  imports: [
    DateWindowComponent,
    DriverDayReportListComponent,
    FieldComponent,
    RecordSelectComponent,
    ReactiveFormsModule,
    ReportCardComponent,
    ReportDirective,
    TripViewerComponent,
  ],
  template: `
    <vk-report-card
      hint="Please select a driver to view report"
      [form]="form"
      [choices]="[drivers]"
      (submit)="viewer.forget()"
    >
      <vk-field label="Drivers" missing="This field is required">
        <vk-record-select
          key="driverId"
          name="name"
          empty="There are no drivers yet."
          failed="The drivers could not be loaded."
          [formControl]="form.controls.driverId"
          [of]="drivers"
        />
      </vk-field>
      <vk-date-window [of]="form.controls" />
      <vk-driver-day-report-list
        *vkReport="let filter of form"
        [filter]="filter"
        (currentReport)="viewer.open(tripOf($event))"
      />
    </vk-report-card>
    <vk-trip-viewer #viewer />
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class DriverDayReportDashboardComponent {
  private readonly client = inject(DriverManagerService);

  /**
   * The driver starts as an empty string, which is invalid, so a submit without a choice makes no
   * report.
   */
  protected readonly form = new FormGroup({ driverId: requiredChoice(), ...dateWindow() });
  /**
   * The card has this among its choices too and keeps the form hidden until the first request for
   * it has ended.
   */
  protected readonly drivers = wholeList((page) => this.client.fetchDriverList(page), 'driverId');

  /** In one colour: speed limits are the vehicle's matter. */
  protected tripOf({ uniqueId, tripStartTime, tripEndTime, equipmentType }: TripReportRow) {
    // An equipment type other than 'mobile', a missing one included, becomes 'car'.
    return {
      uniqueId,
      startTime: tripStartTime,
      endTime: tripEndTime,
      equipmentType: equipmentType === 'mobile' ? 'mobile' : 'car',
      isPlain: true,
    };
  }
}
