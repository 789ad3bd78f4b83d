/*
 * Runs one test over the lists of the reports, without their forms or cards. Each case gives a
 * list its filter, compares the request it sends with the expected body, then answers with a
 * filled record and an empty one and compares the cells of both rows. The dates and sample records
 * at the top are shared by the cases, so a change to one of them alters the expected texts of
 * several reports.
 */
import type { Type } from '@angular/core';
import { TestBed } from '@angular/core/testing';

import { answer, provideRestTesting } from '../../../testing';
import { UserService } from '../../utils';
import { AlertsReportListComponent } from './alerts-report';
import { AttendanceReportListComponent } from './attendance-report';
import { BillingReportListComponent } from './billing-report';
import { BusReportListComponent } from './bus-report';
import { DailyBusReportListComponent } from './daily-bus-report';
import { DailySummaryReportListComponent } from './daily-summary-report';
import { DayReportListComponent } from './day-report';
import { DeviceAllocationReportListComponent } from './device-allocation-report';
import { DeviceSummaryReportListComponent } from './device-summary-report';
import { DriverDayReportListComponent } from './driver-day-report';
import { MonthlySummaryReportListComponent } from './monthly-summary-report';
import { ShareTripReportListComponent } from './share-trip-report';
import { VehicleStatusReportListComponent } from './vehicle-status-report';

/**
 * Months count from 0, so 11 is December: the window runs from its first midnight to its last
 * millisecond, in local time.
 */
const from = new Date(2026, 11, 1);
const to = new Date(2026, 11, 31, 23, 59, 59, 999);
/**
 * The 5th of March at 15:07:09 local time. The expected texts are local too, so they hold in
 * whichever time zone the test runs.
 */
const time = new Date(2026, 2, 5, 15, 7, 9).getTime();
const TIME = '03:07:09 PM Mar,05 2026';
/**
 * The order of the keys matters here and in the next constant, as bodies are compared as JSON
 * text. A case that sets searchParameter after spreading this changes the value but not its place.
 */
const all = { page: 0, pageSize: 10_000, searchParameter: {}, searchText: '', sort: {} };
const window = { toDate: to.getTime(), fromDate: from.getTime() };

/**
 * The durations sit at edges: 59,999 ms is just short of a minute and shows 0 minutes, 90,000,000
 * ms is 25 hours and passes a day, 3,900,000 ms is 65 minutes and passes an hour.
 */
const summary = {
  name: 'Bus',
  regNumber: 'HR 1',
  idletime: 59_999,
  stoptime: 90_000_000,
  totaltime: 3_900_000,
  avgSpeed: 42.5,
  distanceinkms: 1234.567,
};
/**
 * The start has an address and no coordinates, the end has coordinates and no address, so that
 * both ways to name a place are taken: "Depot" and "28.4, 77.02". There is no end time, which has
 * to show as "----".
 */
const trip = {
  startAddress: 'Depot',
  tripEndLat: 28.4,
  tripEndLong: 77.02,
  tripStartTime: time,
  formattedDuration: '01:05',
  avgSpeed: 31.456,
  formattedDistance: 1234.5,
};

/**
 * The filter is set as the input of the list, and the body is the whole request that has to come
 * of it.
 */
interface Case {
  list: Type<unknown>;
  filter: object;
  body: object;
  /** Shown as the first row; the second one is of a record without any field. */
  record: object;
  /**
   * Trimmed texts in the order of the columns; a cell without text is an empty string and still
   * has to be listed.
   */
  cells: string[];
  emptyCells: string[];
}

// Several cases hold a 0 against a missing value. An average speed of 0 shows dashes but a
// distance of 0 shows "0.00 Km"; a bus trip that ends at 0 shows "NA" but one without an end shows
// nothing. The bus starts 3,903,000 ms before it arrives, which is 1 hour, 5 minutes and 3
// seconds: "1:5:3". Billing sends the start of its month in UTC, not local time. Attendance has a
// request of its own shape, with dates as unpadded text. Leading spaces in the search texts are
// sent as typed.
it.each<Case>([
  {
    list: DayReportListComponent,
    filter: { uniqueId: '12', from, to },
    body: { ...all, searchParameter: { uniqueId: '12' }, ...window },
    record: { ...trip, driverName: 'Anil' },
    cells: [
      'Anil',
      'Depot',
      '28.4, 77.02',
      TIME,
      '----',
      '----',
      '01:05',
      '31.46 km/h',
      '1,234.5',
      '',
      '',
    ],
    emptyCells: ['', '----', '----', '----', '----', '----', '----', '0 km/h', '0', '', ''],
  },
  {
    list: DriverDayReportListComponent,
    filter: { driverId: '7', from, to },
    body: { ...all, searchParameter: { driverId: '7' }, ...window },
    record: { ...trip, vehicleName: 'Bus' },
    cells: [
      'Bus',
      'Depot',
      '28.4, 77.02',
      TIME,
      '----',
      '----',
      '01:05',
      '31.46 km/h',
      '1,234.5',
      '',
    ],
    emptyCells: ['', '----', '----', '----', '----', '----', '----', '0 km/h', '0', ''],
  },
  {
    list: AlertsReportListComponent,
    filter: { uniqueId: '12', from, to },
    body: { ...all, searchParameter: { uniqueId: '12' }, ...window },
    record: {
      alertType: 'Speed',
      startTime: time,
      location: 'Ring Road',
      notificationType: 'NO_ALERT',
    },
    cells: ['Speed', '----', 'Mar,05 2026', 'Ring Road', '03:07:09 PM', 'NO_ALERT', '----'],
    emptyCells: ['----', '----', '----', '', '', '----', '----'],
  },
  {
    list: MonthlySummaryReportListComponent,
    filter: { from, to },
    body: { ...all, ...window },
    record: summary,
    cells: [
      ...['Bus', 'HR 1', '0 day(s)0 hr(s)0 min(s)', '1 day(s)1 hr(s)0 min(s)'],
      ...['0 day(s)1 hr(s)5 min(s)', '42.5 km/h', '1,234.57 Km'],
    ],
    emptyCells: [
      '----',
      '----',
      ...Array(3).fill('0 day(s)0 hr(s)0 min(s)'),
      '---- km/h',
      '---- Km',
    ],
  },
  {
    list: DailySummaryReportListComponent,
    filter: { from, to },
    body: { ...all, ...window },
    record: { ...summary, avgSpeed: 0, distanceinkms: 0, tripStartTime: time },
    cells: [
      ...['Bus', 'HR 1', '0 hr(s)0 min(s)', '25 hr(s)0 min(s)', '1 hr(s)5 min(s)'],
      ...['---- km/h', '0.00 Km', TIME, ''],
    ],
    emptyCells: [
      '----',
      '----',
      ...Array(3).fill('0 hr(s)0 min(s)'),
      '---- km/h',
      '---- Km',
      '----',
      '',
    ],
  },
  {
    list: ShareTripReportListComponent,
    filter: { uniqueId: '12', from, to },
    body: { ...all, searchParameter: { uniqueId: '12' }, ...window },
    record: { startDate: time, url: 'https://fleet.example/shared/secret' },
    cells: ['----', '03:07:09 PM 05,Mar 2026', '----', '----', 'https://fleet.exampl', '----'],
    emptyCells: Array(6).fill('----'),
  },
  {
    list: DeviceSummaryReportListComponent,
    filter: { from, to },
    body: { ...all, ...window },
    record: { imei: '864502031900012', installationDate: time, lastDataRecived: time },
    cells: ['----', '864502031900012', '----', '----', 'Mar,05 2026', '----', TIME],
    emptyCells: Array(7).fill('----'),
  },
  {
    list: DeviceAllocationReportListComponent,
    filter: { from, to },
    body: { ...all, ...window },
    record: { deviceImeiNnumber: '864502031900012', dateAllocation: time },
    cells: ['----', '----', '----', '864502031900012', TIME],
    emptyCells: Array(5).fill('----'),
  },
  {
    list: VehicleStatusReportListComponent,
    filter: { status: 'Never Data', imei: ' 86' },
    body: {
      ...all,
      searchParameter: { status: 'Never Data' },
      searchText: ' 86',
      toDate: null,
      fromDate: null,
    },
    record: { imei: '864502031900012', lastDate: time },
    cells: ['----', '----', '864502031900012', '----', '----', TIME, '----'],
    emptyCells: Array(7).fill('----'),
  },
  {
    list: BillingReportListComponent,
    filter: { from },
    body: { ...all, toDate: null, fromDate: Date.UTC(2026, 11) },
    record: {
      invoiceNumber: '0042',
      invoiceDate: time,
      vehicleCount: 0,
      perDeviceRate: 0,
      totalAmount: 1500.5,
    },
    cells: ['0042', TIME, '0', '----', '1500.5', ''],
    emptyCells: ['----', '----', '', '----', '', ''],
  },
  {
    list: BusReportListComponent,
    filter: { from },
    body: { ...all, toDate: null, fromDate: from.getTime() },
    record: {
      companyArrivalTime: time,
      firstStoppageStartTime: time - 3_903_000,
      tripEndTime: 0,
      userCount: 31,
    },
    cells: [
      ...['', '', '', '', '', '3:07 PM', '2:02 PM', '', 'NA', '31'],
      ...['0 km/h', '0', '1:5:3', '', 'NA', ''],
    ],
    emptyCells: ['', '', '', '', '', '', '', '', '', '', '0 km/h', '0', 'NA', '', 'NA', ''],
  },
  {
    list: DailyBusReportListComponent,
    filter: { from },
    body: { ...all, toDate: null, fromDate: from.getTime() },
    record: { scheduledStartTime: 0, actualStartTime: time, actualEndTime: 0, distance: 3.14159 },
    cells: [
      ...['', '', '', '', '', 'NA', 'Device Not Reachable', '3:07 PM', ''],
      ...['Device Not Reachable', 'Route Deviation', '0', '3.14', 'NA', ''],
    ],
    emptyCells: [
      ...['', '', '', '', '', '', 'Device Not Reachable', '', ''],
      ...['Device Not Reachable', '', '0', '0', 'NA', ''],
    ],
  },
  {
    list: AttendanceReportListComponent,
    filter: { from, to, cardDetails: ' 0004', vehicleNumber: '', routeName: 'Lake road' },
    body: {
      iDisplayStart: 0,
      iDisplayLength: 10_000,
      dt_start: '2026-12-1 0:0:0',
      dt_end: '2026-12-31 23:59:59',
      ibus_no: '',
      c_details: ' 0004',
      iroute_name: 'Lake road',
    },
    record: { lat: '28.4100', date: '2026-12-05 07:40:00', rfid: '0004241610' },
    cells: [
      '1',
      '',
      '',
      '28.4100',
      '',
      '',
      '2026-12-05 07:40:00',
      '0004241610',
      ...Array(6).fill(''),
    ],
    emptyCells: ['2', ...Array(13).fill('')],
  },
])('$list.name asks once and shows what there is', async (report) => {
  TestBed.configureTestingModule({ providers: provideRestTesting() });
  // Set before the list exists, so that the role is in place when it is made. The day report
  // expects the driver's name in its first cell.
  TestBed.inject(UserService).setUserRoles(['DAY_REPORT_DRIVER_NAME']);
  // No report card surrounds the list, so a report table finds no labels to add to its title.
  const fixture = TestBed.createComponent(report.list);
  // The filter is a required input, and a report table reads it as it starts to ask. It has to be
  // set before the first change detection, or that read throws.
  fixture.componentRef.setInput('filter', report.filter);
  fixture.detectChanges();
  const records = [report.record, {}];
  // The total is far above the two records sent, to bring out the warning that is checked at the
  // end.
  const sent = answer({ code: 200, data: { page: 0, records, totalRecords: 70_529 } });
  await fixture.whenStable();

  // Compares text and not objects, which also pins the order of the keys and tells a null date
  // from one that is left out.
  expect(JSON.stringify(sent.body)).toBe(JSON.stringify(report.body));
  const rows = [...(fixture.nativeElement as HTMLElement).querySelectorAll('tbody tr')];
  // Takes the children of a row and not just its td elements, so that header cells in a row would
  // count too.
  const texts = rows.map((row) => [...row.children].map((cell) => cell.textContent.trim()));
  expect(texts).toEqual([report.cells, report.emptyCells]);
  // The warning shows because 70,529 is more than the 2 records that came, and it counts what
  // arrived, not the page size of 10,000.
  expect(fixture.nativeElement.textContent).toContain('Only the first 2 of 70,529 rows');
});
