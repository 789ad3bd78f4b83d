import { ChangeDetectionStrategy, Component, computed, inject, input } from '@angular/core';
import { ReactiveFormsModule } from '@angular/forms';

import type { StopReportRow } from '../../entity';
import { ReportsManagerService } from '../backend/services';
import {
  type Column,
  DateWindowComponent,
  FieldComponent,
  VehicleSelectComponent,
  vehicleList,
} from '../ui-components';
import { DAY, TIME, placeText, timeText } from './frame/cells';
import { type VehicleFilter, vehicleFilter } from './frame/filters';
import { ReportCardComponent } from './frame/report-card.component';
import { reportQuery } from './frame/report-query';
import { ReportTableComponent } from './frame/report-table.component';
import { ReportDirective } from './frame/report.directive';

@Component({
  selector: 'vk-stops-report-list',
  imports: [ReportTableComponent],
  template: `
    <vk-report-table
      name="Stop Report"
      empty="No Data available"
      [cards]="760"
      [columns]="columns"
      [of]="report()"
    />
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class StopsReportListComponent {
  private readonly client = inject(ReportsManagerService);

  readonly filter = input.required<VehicleFilter>();

  protected readonly report = computed(() =>
    this.client.fetchStopsReport(reportQuery(this.filter())),
  );
  protected readonly columns: Column<StopReportRow>[] = [
    { header: 'S No.', label: 'S NO.', width: 48, number: (_, index) => index + 1 },
    {
      header: 'Location',
      text: (stop) => placeText(stop.endAddress, stop.trip_end_lat, stop.trip_end_long),
    },
    { header: 'Date', width: 64, text: ({ trip_end_time }) => timeText(trip_end_time, DAY) },
    { header: 'Time', width: 64, text: ({ trip_end_time }) => timeText(trip_end_time, TIME) },
    { header: 'Duration', text: ({ stop_duration }) => stop_duration },
  ];
}

/** Where a vehicle stood, and for how long. */
@Component({
  selector: 'vk-stops-report-dashboard',
  imports: [
    DateWindowComponent,
    FieldComponent,
    ReactiveFormsModule,
    ReportCardComponent,
    ReportDirective,
    StopsReportListComponent,
    VehicleSelectComponent,
  ],
  template: `
    <vk-report-card
      hint="Please select a vehicle to view report"
      [form]="form"
      [choices]="vehicles"
    >
      <vk-field label="Vehicle" missing="This field is required">
        <vk-vehicle-select [formControl]="form.controls.uniqueId" [of]="vehicles" />
      </vk-field>
      <vk-date-window [of]="form.controls" />
      <vk-stops-report-list *vkReport="let filter of form" [filter]="filter" />
    </vk-report-card>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class StopsReportDashboardComponent {
  protected readonly form = vehicleFilter();
  protected readonly vehicles = vehicleList();
}
