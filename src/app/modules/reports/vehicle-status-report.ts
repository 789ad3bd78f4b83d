/*
 * Shows the vehicles that are in a chosen state, narrowed by a search text, and leads from a row
 * to the report of its device. The form starts from what the view-state service holds when the
 * component is made; a status it recognises also makes the card answer at once. A submitted filter
 * goes to the list, whose `fetch` turns it into a request. Before the list leaves for a device it
 * hands its own filter over, which is what lets the form be filled again later.
 */
import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { FormControl, FormGroup, ReactiveFormsModule, Validators } from '@angular/forms';

import { withoutBlanks } from '../../core/formbuilder';
import type { StateHandOver, VehicleStatusRow } from '../../entity';
import { UserService } from '../../utils';
import { StateDataResolverService } from '../../utils/view-state';
import { type Column, FieldComponent, emptyToDash } from '../ui-components';
import {
  ReportCardComponent,
  ReportDirective,
  ReportList,
  ReportTableComponent,
  TIME_AND_DAY,
  reportQuery,
  timeText,
} from './frame';

/** What the server calls the states of a vehicle. */
const STATUSES = [
  { text: 'All', value: 'All' },
  { text: 'Idle', value: 'Idle' },
  { text: 'No Data(Billed)', value: 'No Data' },
  { text: 'Running', value: 'Running' },
  { text: 'Stop', value: 'Stop' },
  { text: 'No Data(UnBilled)', value: 'Never Data' },
];

interface StatusFilter {
  status: string;
  /**
   * Travels as the free `searchText` of the request; the form limits it to 18 characters.
   */
  imei: string;
}

@Component({
  selector: 'vk-vehicle-status-report-list',
  imports: [ReportTableComponent],
  template: `
    <vk-report-table name="Vehicle Status Report" empty="No Data available" [of]="this" />
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class VehicleStatusReportListComponent extends ReportList<VehicleStatusRow, StatusFilter> {
  private readonly views = inject(StateDataResolverService);

  /**
   * Read once, when the list is made. A user without a role list counts as one who lacks the role.
   */
  private readonly hasDeviceReport = !!inject(UserService).getRoles()?.includes('DEVICE_REPORT');

  /**
   * Must stay below `hasDeviceReport`: field initialisers run from top to bottom, and the IMEI
   * column reads that flag while this array is built.
   */
  readonly columns: Column<VehicleStatusRow>[] = [
    { header: 'Vehicle Name', text: ({ vehicleName }) => emptyToDash(vehicleName) },
    { header: 'User Name', text: ({ userName }) => emptyToDash(userName) },
    {
      header: 'IMEI Number',
      text: ({ imei }) => emptyToDash(imei),
      press: this.hasDeviceReport ? ({ imei }) => this.goToReport(imei) : undefined,
    },
    { header: 'SIM Number', text: ({ simNumber }) => emptyToDash(simNumber) },
    { header: 'Mobile Number', text: ({ mobileNumber }) => emptyToDash(mobileNumber) },
    {
      header: 'Last Packet Received',
      text: ({ lastDate }) => emptyToDash(timeText(lastDate, TIME_AND_DAY)),
    },
    { header: 'Status', text: ({ status }) => emptyToDash(status) },
  ];

  /**
   * `searchText` comes after the spread, so it holds even if the query should bring a field of the
   * same name.
   */
  fetch({ status, imei }: StatusFilter) {
    return this.client.fetchVehicleStatusReport({ ...reportQuery({ status }), searchText: imei });
  }

  /** Opens what the device sent last. */
  private goToReport(imei: string | undefined): void {
    // The order matters: the filter is kept under this report's key first, and only then does the
    // view move on with the IMEI as its data.
    const shown: StateHandOver = { key: 'vehicle-status-report', data: this.filter() };
    this.views.keepState('reports', shown);
    const data: StateHandOver = { key: 'device-status-report', data: imei };
    this.views.gotoState('reports', data);
  }
}

/** The vehicles in one state. A link from elsewhere may name it, and is answered at once. */
@Component({
  selector: 'vk-vehicle-status-report',
  imports: [
    FieldComponent,
    ReactiveFormsModule,
    ReportCardComponent,
    ReportDirective,
    VehicleStatusReportListComponent,
  ],
  template: `
    <vk-report-card
      hint="Please select or insert data to view report"
      [form]="form"
      [atOnce]="!!linked"
    >
      <vk-field label="Vehicle Status">
        <select class="form-select" [formControl]="form.controls.status">
          @for (status of statuses; track status) {
            <option [value]="status.value">{{ status.text }}</option>
          }
        </select>
      </vk-field>
      <vk-field label="Search">
        <input type="text" class="form-control" [formControl]="form.controls.imei" />
      </vk-field>
      <vk-vehicle-status-report-list *vkReport="let filter of form" [filter]="filter" />
    </vk-report-card>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class VehicleStatusReportComponent {
  protected readonly statuses = STATUSES;
  /**
   * Must be set before `form`, which takes its first values from it. `linkedFilter` calls
   * `inject`, so it may only run in an injection context such as this initialiser.
   */
  protected readonly linked = linkedFilter();
  protected readonly form = new FormGroup({
    status: new FormControl(this.linked?.status ?? 'All', { nonNullable: true }),
    imei: withoutBlanks(
      new FormControl(this.linked?.imei ?? '', {
        nonNullable: true,
        validators: Validators.pattern(/^.{1,18}$/),
      }),
      true,
    ),
  });
}

/** A link names a status, the way back all that was chosen. */
function linkedFilter(): StatusFilter | undefined {
  // The data comes in two shapes. A plain 'Idle' becomes a String object without a `status`, so
  // the default steps in and gives status 'Idle' with no IMEI. An object such as { status: 'Stop',
  // imei: 86 } gives both of its fields. With no data at all, `Object` yields an empty object and
  // the status stays unset.
  const handedOver = inject(StateDataResolverService).getCurrentStateData();
  const wanted = (handedOver as Partial<StateHandOver> | null)?.data;
  const { status = wanted, imei = '' } = Object(wanted) as Partial<StatusFilter>;
  // The match is exact and goes by value, not by label: 'No Data' is found, 'No Data(Billed)' is
  // not. Without a match the whole filter is undefined, a handed-over IMEI included, and the form
  // begins with 'All'.
  const known = STATUSES.find(({ value }) => value === status);
  return known && { status: known.value, imei: String(imei) };
}
