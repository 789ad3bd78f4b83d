/*
 * Lists card swipes within a window of time, narrowed by card, vehicle or route. The dashboard's
 * form gives the filter; the list formats its two ends once, in times, and uses that text both for
 * the heading and for the request. The three text fields may stay empty, while the window starts
 * out filled. The list hands itself to the table, which takes the columns and the heading from
 * there.
 */
import { formatDate } from '@angular/common';
import { ChangeDetectionStrategy, Component, computed, inject } from '@angular/core';
import { FormControl, FormGroup, ReactiveFormsModule } from '@angular/forms';

import { withoutBlanks } from '../../core/formbuilder';
import type { AttendanceReportRow } from '../../entity';
import { startOfDay } from '../../utils';
import { RouteManagerService } from '../backend/services';
import {
  type Column,
  DateWindowComponent,
  FieldComponent,
  RecordSelectComponent,
  VehicleSelectComponent,
  timeWindow,
  vehicleList,
  wholeList,
} from '../ui-components';
import {
  ReportCardComponent,
  ReportDirective,
  ReportList,
  ReportTableComponent,
  type WindowFilter,
} from './frame';

/**
 * An empty string stands for a field that was left open: the heading skips it, and the request
 * carries it as it is.
 */
interface SwipeFilter extends WindowFilter {
  cardDetails: string;
  vehicleNumber: string;
  routeName: string;
}

@Component({
  selector: 'vk-attendance-report-list',
  imports: [ReportTableComponent],
  template: `
    <vk-report-table
      name="Attendance Report"
      empty="No Data available"
      [heading]="heading()"
      [exports]="['csv', 'excel', 'print', 'copy']"
      [of]="this"
    />
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class AttendanceReportListComponent extends ReportList<AttendanceReportRow, SwipeFilter> {
  /** The server reads them in the user's own time zone, as the cards' readers write theirs. */
  private readonly times = computed(() => {
    // No zone is given, so formatDate uses the browser's. The pattern does not pad: 5 March 2024
    // at 09:05:00 becomes 2024-3-5 9:5:0. The assertion only satisfies the compiler, so both ends
    // of the window have to be set by the time this runs.
    const text = (time: Date | null) => formatDate(time!, 'y-M-d H:m:s', 'en-US');
    return { from: text(this.filter().from), to: text(this.filter().to) };
  });
  protected readonly heading = computed(() => {
    const { from, to } = this.times();
    const { cardDetails, vehicleNumber, routeName } = this.filter();
    // Drops the empty fields so that no doubled underscore appears. With only the route North
    // chosen the heading ends in _North; with nothing chosen it ends with the window.
    const chosen = [cardDetails, vehicleNumber, routeName].filter(Boolean);
    return [`RFID_DATA_LOG_${from}-${to}`, ...chosen].join('_');
  });
  readonly columns: Column<AttendanceReportRow>[] = [
    { header: 'S No.', number: (_, index) => index + 1 },
    { header: 'Bus Reg. No.', text: ({ vehicleNumber }) => vehicleNumber },
    { header: 'Route', text: ({ routeName }) => routeName },
    { header: 'Latitude', number: ({ lat }) => lat },
    { header: 'Longitude', number: ({ lng }) => lng },
    { header: 'Address', text: ({ address }) => address },
    { header: 'Date & Time', text: ({ date }) => date },
    { header: 'Card UID', text: ({ rfid }) => rfid },
    { header: 'Student Name', text: ({ studentName }) => studentName },
    { header: 'Admission Number', text: ({ admissionNumber }) => admissionNumber },
    { header: 'class', text: ({ studentClass }) => studentClass },
    { header: 'Contact No.', text: ({ parentContactNumber }) => parentContactNumber },
    { header: 'Shared Vehicle', text: ({ sharedVehicle }) => sharedVehicle },
    { header: 'Shared Route', text: ({ sharedRoute }) => sharedRoute },
  ];

  /**
   * Asks for a single page from the first row, at most 10,000 rows long, and requests no further
   * one. The window comes from times, which reads the filter input and not the argument, so the
   * two have to be the same filter.
   */
  fetch({ vehicleNumber, cardDetails, routeName }: SwipeFilter) {
    return this.client.fetchAttendanceReport({
      iDisplayStart: 0,
      iDisplayLength: 10_000,
      dt_start: this.times().from,
      dt_end: this.times().to,
      ibus_no: vehicleNumber,
      c_details: cardDetails,
      iroute_name: routeName,
    });
  }
}

/** Where and when students held their cards to the reader of a bus. */
@Component({
  selector: 'vk-attendance-report-dashboard',
  imports: [
    AttendanceReportListComponent,
    DateWindowComponent,
    FieldComponent,
    RecordSelectComponent,
    ReactiveFormsModule,
    ReportCardComponent,
    ReportDirective,
    VehicleSelectComponent,
  ],
  template: `
    <vk-report-card
      atOnce
      hint="Please select a vehicle to view report"
      [form]="form"
      [choices]="[vehicles, routes]"
    >
      <vk-field label="Card Details">
        <input type="text" class="form-control" [formControl]="form.controls.cardDetails" />
      </vk-field>
      <vk-field label="Vehicle">
        <vk-vehicle-select
          key="vehicleNumber"
          [formControl]="form.controls.vehicleNumber"
          [of]="vehicles"
        />
      </vk-field>
      <vk-field label="Route">
        <vk-record-select
          key="routeName"
          name="routeName"
          empty="There are no routes yet."
          failed="The routes could not be loaded."
          [formControl]="form.controls.routeName"
          [of]="routes"
        />
      </vk-field>
      <vk-date-window time [of]="form.controls" />
      <vk-attendance-report-list *vkReport="let filter of form" [filter]="filter" />
    </vk-report-card>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class AttendanceReportDashboardComponent {
  /**
   * Needed for the choice of routes alone; the report's own request goes through the client that
   * the list inherits.
   */
  private readonly client = inject(RouteManagerService);

  /**
   * The names of the controls are those of SwipeFilter, because the form's value becomes the
   * list's filter. Being nonNullable, the three text controls go back to an empty string on a
   * reset, never to null.
   */
  protected readonly form = new FormGroup({
    cardDetails: withoutBlanks(new FormControl('', { nonNullable: true })),
    vehicleNumber: new FormControl('', { nonNullable: true }),
    routeName: new FormControl('', { nonNullable: true }),
    ...timeWindow(),
  });
  protected readonly vehicles = vehicleList();
  /**
   * The select is keyed by routeName, so the form holds the name that fetch sends, not the routeId
   * given here.
   */
  protected readonly routes = wholeList((page) => this.client.fetchRouteList(page), 'routeId');

  constructor() {
    // From the beginning of yesterday.
    const { from } = this.form.controls;
    // Keeps the day of the preset start and drops its time, so 14:30 becomes 0:00 of that day. It
    // happens in the constructor, before the template is rendered, so the card meets the form with
    // the wider window already in place.
    from.setValue(startOfDay(from.value!));
  }
}
