/*
 * Asks the server for reports, for their spreadsheet versions and for the trips of a device. Most
 * reports take one road: a public method picks the address and the row type, and `fetchReport`
 * posts the request and brings the page into shape. Spreadsheets and the device log skip that
 * shaping and come as `send` yields them. Trips get their address and body from `tripOf`. The
 * override of `sendRaw` at the end gives these calls the longer time limit of a report.
 */
import { Injectable } from '@angular/core';
import { type Observable, filter, map, tap } from 'rxjs';

import type {
  AlertReportRow,
  AttendanceReportRequest,
  AttendanceReportRow,
  BillingReportRow,
  BusReportRow,
  DailyBusReportRow,
  DailySummaryRow,
  DeviceAllocationRow,
  DeviceLogAnswer,
  DeviceLogRequest,
  DeviceSummaryRow,
  MonthlySummaryRow,
  PaginationResponse,
  ReportPage,
  ReportRequest,
  SharedTripRow,
  StopReportRow,
  TripPoint,
  TripReportRow,
  TripTrace,
  TripWindowRequest,
  VehicleStatusRow,
} from '../../../entity';
import { BaseHttpService, type Method } from './base-http.service';
import { listOf, requireRecord, traceOf } from './envelope';
import { fill } from './fill';

/**
 * One page of rows with the total count. The stream may also end without a page, so a subscriber
 * can't count on a value.
 */
type Report<Row> = Observable<ReportPage<Row>>;

@Injectable({ providedIn: 'root' })
export class ReportsManagerService extends BaseHttpService {
  /**
   * The addresses below are built from this field, so it has to be set before them.
   */
  private readonly SERVICE_ROOT = `${this.BASE_URL}reports`;
  private readonly DAY_REPORT_URL = `${this.SERVICE_ROOT}/dayreport`;
  private readonly DAY_REPORT_ROAD_URL = `${this.SERVICE_ROOT}/dayreportroadapi`;
  private readonly DRIVER_DAY_REPORT_URL = `${this.SERVICE_ROOT}/driverdayreport`;
  private readonly DEVICE_STATUS_REPORT_URL = `${this.SERVICE_ROOT}/devicelog`;
  private readonly STOPS_REPORT_URL = `${this.SERVICE_ROOT}/stopsreport`;
  private readonly ALERTS_REPORT_URL = `${this.SERVICE_ROOT}/alertsreport`;
  private readonly SHARE_TRIP_REPORT_URL = `${this.SERVICE_ROOT}/sharetripreport`;
  private readonly DAILY_SUMMARY_REPORT_URL = `${this.SERVICE_ROOT}/dailysummaryreport`;
  private readonly MONTHLY_SUMMARY_REPORT_URL = `${this.SERVICE_ROOT}/summaryreport`;
  private readonly VEHICLE_STATUS_REPORT = `${this.SERVICE_ROOT}/vehiclestatusreport`;
  private readonly DEVICE_SUMMARY_REPORT = `${this.SERVICE_ROOT}/devicesummaryreport`;
  private readonly DEVICE_ALLOCATION_REPORT = `${this.SERVICE_ROOT}/deviceallocationreport`;
  private readonly BILLING_REPORT_URL = `${this.SERVICE_ROOT}/billingreport`;
  private readonly DAILY_BUS_REPORT_ROAD_URL = `${this.SERVICE_ROOT}/dailybusreport`;
  private readonly DAILY_BUS_REPORT_RDS_URL = `${this.SERVICE_ROOT}/busreport`;
  private readonly ATTENDANCE_REPORT_URL = `${this.SERVICE_ROOT}/studentattendancereport`;
  private readonly DAY_REPORT_XLSX = `${this.SERVICE_ROOT}/dayreport/download`;
  private readonly STOPS_REPORT_XLSX = `${this.SERVICE_ROOT}/stopsreport/download`;
  private readonly ALERT_REPORT_XLSX = `${this.SERVICE_ROOT}/alertsreport/download`;
  /**
   * `tripOf` fills `{id}` with the `uniqueId` of the request. These two lie below `devices`, not
   * below `reports`.
   */
  private readonly TRIP_DETAIL = `${this.BASE_URL}devices/{id}/trips/details`;
  private readonly NEAREST_TRIP_DETAIL = `${this.BASE_URL}devices/{id}/trips/nearestdetails`;

  fetchDayReport(request: ReportRequest): Report<TripReportRow> {
    // The row type comes from the declared return type alone. It changes nothing at run time, so a
    // wrong type here would go unnoticed until a screen reads a row.
    return this.fetchReport(this.DAY_REPORT_URL, request);
  }

  fetchDayReportRoadApi(request: ReportRequest): Report<TripReportRow> {
    return this.fetchReport(this.DAY_REPORT_ROAD_URL, request);
  }

  fetchDriverDayReport(request: ReportRequest): Report<TripReportRow> {
    return this.fetchReport(this.DRIVER_DAY_REPORT_URL, request);
  }

  fetchStopsReport(request: ReportRequest): Report<StopReportRow> {
    return this.fetchReport(this.STOPS_REPORT_URL, request);
  }

  fetchAlertsReport(request: ReportRequest): Report<AlertReportRow> {
    return this.fetchReport(this.ALERTS_REPORT_URL, request);
  }

  fetchShareTripReport(request: ReportRequest): Report<SharedTripRow> {
    return this.fetchReport(this.SHARE_TRIP_REPORT_URL, request);
  }

  fetchDailySummaryReport(request: ReportRequest): Report<DailySummaryRow> {
    return this.fetchReport(this.DAILY_SUMMARY_REPORT_URL, request);
  }

  fetchMonthlySummaryReport(request: ReportRequest): Report<MonthlySummaryRow> {
    return this.fetchReport(this.MONTHLY_SUMMARY_REPORT_URL, request);
  }

  fetchVehicleStatusReport(request: ReportRequest): Report<VehicleStatusRow> {
    return this.fetchReport(this.VEHICLE_STATUS_REPORT, request);
  }

  /** The last packet of the device with the given IMEI. */
  fetchDeviceStatusReport(request: DeviceLogRequest): Observable<DeviceLogAnswer> {
    // The answer is no page, so it must not go through `fetchReport`, which would keep only
    // `records` and `totalRecords` of it.
    return this.send('POST', this.DEVICE_STATUS_REPORT_URL, request);
  }

  fetchDeviceSummaryReport(request: ReportRequest): Report<DeviceSummaryRow> {
    return this.fetchReport(this.DEVICE_SUMMARY_REPORT, request);
  }

  fetchDeviceAllocationReport(request: ReportRequest): Report<DeviceAllocationRow> {
    return this.fetchReport(this.DEVICE_ALLOCATION_REPORT, request);
  }

  fetchBillingReport(request: ReportRequest): Report<BillingReportRow> {
    return this.fetchReport(this.BILLING_REPORT_URL, request);
  }

  // Not a mix-up: the bus report is at "dailybusreport", the daily bus report at "busreport".

  fetchDailyBusReportApi(request: ReportRequest): Report<BusReportRow> {
    return this.fetchReport(this.DAILY_BUS_REPORT_ROAD_URL, request);
  }

  fetchDailyBusRdsReportApi(request: ReportRequest): Report<DailyBusReportRow> {
    return this.fetchReport(this.DAILY_BUS_REPORT_RDS_URL, request);
  }

  fetchAttendanceReport(
    request: AttendanceReportRequest,
  ): Observable<PaginationResponse<AttendanceReportRow>> {
    // Uses the general page call instead of `fetchReport`, since both its request and its answer
    // have types of their own.
    return this.sendForPage('POST', this.ATTENDANCE_REPORT_URL, request);
  }

  /**
   * What arrives is handed on unchecked and typed as unknown, so the caller has to find out what
   * it holds. The other two downloads do the same.
   */
  fetchXlsxDayReport(request: ReportRequest): Observable<unknown> {
    return this.send('POST', this.DAY_REPORT_XLSX, request);
  }

  fetchXlsxStopsReport(request: ReportRequest): Observable<unknown> {
    return this.send('POST', this.STOPS_REPORT_XLSX, request);
  }

  fetchXlsxAlertReport(request: ReportRequest): Observable<unknown> {
    return this.send('POST', this.ALERT_REPORT_XLSX, request);
  }

  fetchDetailTrip(window: TripWindowRequest): Observable<TripPoint[]> {
    // The pair from `tripOf` is spread into the address and the body.
    return this.sendForList('POST', ...tripOf(this.TRIP_DETAIL, window));
  }

  /** Where a device was between two times, with its speed limit. */
  fetchNearestdetails(window: TripWindowRequest): Observable<TripTrace> {
    // The answer may be null, and that goes into `traceOf` as well instead of being filtered out
    // as in `fetchReport`.
    return this.send<TripTrace | null>('POST', ...tripOf(this.NEAREST_TRIP_DETAIL, window)).pipe(
      map((trip) => traceOf(trip)),
    );
  }

  /** Ends without a value when there is no answer to speak of. */
  private fetchReport<Row>(url: string, request: ReportRequest): Report<Row> {
    // The order matters: an empty answer is dropped first, so that `requireRecord` judges only
    // what is there. An empty list is truthy and therefore does reach that check. Missing records
    // stay undefined rather than becoming an empty list, and a total that is no number becomes 0:
    // `{ records: null, totalRecords: '12' }` gives undefined and 12.
    return this.send<ReportPage<Row> | null>('POST', url, request).pipe(
      filter((page) => !!page),
      tap((page) => requireRecord(page)),
      map(({ records, totalRecords }) => ({
        records: records ? listOf<Row>(records) : undefined,
        totalRecords: Number(totalRecords) || 0,
      })),
    );
  }

  /** Everything here takes the server its time. */
  protected override sendRaw<T>(method: Method, url: string, body?: unknown): Observable<T> {
    // The kind 'report' waits 180 seconds where a read or a command waits 30. It doesn't count as
    // a command although reports are sent with POST, so a report without an answer tells the user
    // to try again.
    return super.sendRaw(method, url, body, 'report');
  }
}

/** Address and body of a request for a trip. */
function tripOf(template: string, { uniqueId, startTime, endTime }: TripWindowRequest) {
  // The id goes into the address and only the two times into the body. `as const` keeps this a
  // pair of fixed length; as a plain array it could not be spread into the parameters of `send`.
  return [fill(template, { id: uniqueId }), { startTime, endTime }] as const;
}
