import type { PaginationRequest } from './pagination';
import type { EpochMs, Id, NumberText } from './values';

/** The query of every report but device log and attendance. */
export interface ReportRequest extends PaginationRequest<ReportKey> {
  toDate: EpochMs | null;
  fromDate: EpochMs | null;
}

export interface ReportKey {
  uniqueId?: string;
  driverId?: string;
  status?: string;
}

/** What a report found. An empty list is "no data"; without a list there is a table without rows. */
export interface ReportPage<Row> {
  records?: Row[];
  /** All that the server has, also beyond these. */
  totalRecords?: number;
}

/** The ends of a trip, by which the maps find it again. */
interface TripEnds {
  uniqueId?: Id;
  equipmentType?: string;
  tripStartLat?: NumberText;
  tripStartLong?: NumberText;
  tripEndLat?: NumberText;
  tripEndLong?: NumberText;
}

/** A trip of the day and the driver day report. */
export interface TripReportRow extends TripEnds {
  tripStartTime: EpochMs;
  tripEndTime: EpochMs;
  startAddress?: string;
  endAddress?: string;
  formattedIdleTime?: string;
  formattedDuration?: string;
  /** km/h */
  avgSpeed?: number;
  /** Kilometres. */
  formattedDistance?: number;
  /** Day report only. */
  driverName?: string;
  /** Driver day report only. */
  vehicleName?: string;
}

/** A trip of the bus report. Times are 0 when there is none. */
export interface BusReportRow extends TripEnds {
  name?: string;
  vehicleNumber?: string;
  vehicleName?: string;
  /** The first stop. */
  destinationAddress?: string;
  shift?: string;
  companyArrivalTime: EpochMs;
  firstStoppageStartTime: EpochMs;
  tripStartTime: EpochMs;
  tripEndTime: EpochMs;
  userCount?: number;
  /** km/h */
  speed?: number;
  /** Kilometres. */
  distance?: number;
  duration?: NumberText;
  from: EpochMs;
  to: EpochMs;
}

/** A trip of the daily bus report. Times are 0 when there is none. */
export interface DailyBusReportRow extends TripEnds {
  busRoute?: string;
  shift?: string;
  vehicleNumber?: string;
  vehicleName?: string;
  firstStoppageName?: string;
  scheduledStartTime: EpochMs;
  locationAtStartTime?: string;
  actualStartTime: EpochMs;
  scheduledEndTime: EpochMs;
  locationAtEndTime?: string;
  actualEndTime: EpochMs;
  userCount?: number;
  /** Kilometres. */
  distance?: number;
}

export interface StopReportRow {
  endAddress?: string;
  trip_end_lat: number;
  trip_end_long: number;
  trip_end_time: EpochMs;
  stop_duration: NumberText;
}

export interface AlertReportRow {
  alertType: string;
  message: string;
  startTime: EpochMs;
  location?: string;
  latitude: number;
  longitude: number;
  notificationType: string;
  status: string;
}

/** A vehicle over a month. Durations in milliseconds. */
export interface MonthlySummaryRow {
  name: string;
  regNumber: string;
  idletime: number;
  stoptime: number;
  totaltime: number;
  /** km/h */
  avgSpeed: number;
  distanceinkms: number;
}

/** A vehicle over a day. */
export interface DailySummaryRow extends MonthlySummaryRow {
  tripStartTime: EpochMs;
  uniqueId: Id;
}

export interface SharedTripRow {
  vehicleDisplayName: string;
  startDate: EpochMs;
  endDate: EpochMs;
  createdTime: EpochMs;
  url: string;
  status: string;
}

export interface VehicleStatusRow {
  vehicleName?: string;
  userName?: string;
  imei?: string;
  simNumber?: string;
  mobileNumber?: string;
  lastDate?: EpochMs;
  status?: string;
}

export interface DeviceLogRequest {
  imei: string;
}

export interface DeviceLogAnswer {
  record?: DeviceLogRecord;
}

/** The last packet of a device. */
export interface DeviceLogRecord {
  imei?: string;
  course?: NumberText;
  dataActualTime?: EpochMs;
  dataReceivedTime?: EpochMs;
  ignition?: string;
  latitude?: NumberText;
  longitude?: NumberText;
  power?: NumberText;
  satellite?: NumberText;
  /** Knots. */
  speed?: NumberText;
  /** "true" or "false". */
  valid?: string;
  protocol?: string;
  receivedData?: string;
}

export interface DeviceSummaryRow {
  deviceName?: string;
  imei?: string;
  vehicleDisplayName?: string;
  userName?: string;
  installationDate?: EpochMs;
  simNumber?: string;
  lastDataRecived?: EpochMs;
}

export interface DeviceAllocationRow {
  userName?: string;
  parentUserName?: string;
  deviceName?: string;
  deviceImeiNnumber?: string;
  dateAllocation?: EpochMs;
}

export interface BillingReportRow {
  invoiceNumber?: string;
  invoiceDate?: EpochMs;
  vehicleCount?: number;
  perDeviceRate?: NumberText;
  totalAmount?: NumberText;
  /** Address of the invoice. */
  Url?: string;
}

export interface AttendanceReportRequest {
  iDisplayStart: number;
  iDisplayLength: number;
  /** Local date and time, without leading zeros. */
  dt_start: string;
  dt_end: string;
  ibus_no: string;
  c_details: string;
  iroute_name: string;
}

/** A card swipe. */
export interface AttendanceReportRow {
  vehicleNumber?: string;
  routeName?: string;
  lat?: NumberText;
  lng?: NumberText;
  address?: string;
  date?: NumberText;
  rfid?: string;
  studentName?: string;
  admissionNumber?: string;
  studentClass?: string;
  parentContactNumber?: string;
  sharedVehicle?: string;
  sharedRoute?: string;
}
