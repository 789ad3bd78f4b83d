/*
 * Lists the invoices of one chosen month, each with a button that opens its document. The form
 * holds a single date that stands for the month. Before the request, fetch moves that date from
 * the browser's midnight to midnight UTC.
 */
import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { FormControl, FormGroup, ReactiveFormsModule, Validators } from '@angular/forms';

import type { BillingReportRow } from '../../entity';
import {
  type Column,
  FieldComponent,
  MonthFieldComponent,
  PageOpenerService,
  emptyToDash,
} from '../ui-components';
import {
  type DayFilter,
  ReportCardComponent,
  ReportDirective,
  ReportList,
  ReportTableComponent,
  TIME_AND_DAY,
  reportQuery,
  timeText,
} from './frame';

@Component({
  selector: 'vk-billing-report-list',
  imports: [ReportTableComponent],
  template: `<vk-report-table name="Billing Report" [of]="this" />`,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class BillingReportListComponent extends ReportList<BillingReportRow, DayFilter> {
  private readonly pages = inject(PageOpenerService);

  readonly columns: Column<BillingReportRow>[] = [
    { header: 'Invoice Number', text: ({ invoiceNumber }) => emptyToDash(invoiceNumber) },
    {
      header: 'Invoice Date',
      // The time is formatted first, so that emptyToDash sees the finished text.
      text: ({ invoiceDate }) => emptyToDash(timeText(invoiceDate, TIME_AND_DAY)),
    },
    { header: 'Active Device Count', number: ({ vehicleCount }) => vehicleCount },
    {
      header: 'Tariff (in Rs)',
      // A rate of 0 becomes null as well and so counts as missing, while a vehicleCount or
      // totalAmount of 0 stays a number.
      number: ({ perDeviceRate }) => perDeviceRate || null,
      missing: '----',
    },
    { header: 'Total Amount', number: ({ totalAmount }) => totalAmount },
    {
      header: 'Download',
      icon: 'fa-download',
      press: ({ Url }) => this.pages.open(Url),
      nameOf: ({ invoiceNumber }) => invoiceNumber,
    },
  ];

  /**
   * In a zone at UTC+5:30, local midnight of 1 March 2024 is still 18:30 on 29 February in UTC,
   * which would name the wrong month. Date.UTC(2024, 2) gives 1 March, 0:00 UTC, since a day left
   * out counts as the first. A null month passes through as null.
   */
  fetch({ from: month }: DayFilter) {
    // The server's months begin at midnight of its own clock.
    const from = month && new Date(Date.UTC(month.getFullYear(), month.getMonth()));
    return this.client.fetchBillingReport(reportQuery({ from }));
  }
}

/** The invoices of a month. */
@Component({
  selector: 'vk-billing-report',
  imports: [
    BillingReportListComponent,
    FieldComponent,
    MonthFieldComponent,
    ReactiveFormsModule,
    ReportCardComponent,
    ReportDirective,
  ],
  template: `
    <vk-report-card hint="Please select a Date Range to view report" [form]="form">
      <vk-field label="Month">
        <vk-month-field [formControl]="form.controls.from" />
      </vk-field>
      <vk-billing-report-list *vkReport="let filter of form" [filter]="filter" />
    </vk-report-card>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class BillingReportComponent {
  /**
   * Starts empty and required, so the form is invalid until a month is picked.
   */
  protected readonly form = new FormGroup({
    from: new FormControl<Date | null>(null, Validators.required),
  });
}
