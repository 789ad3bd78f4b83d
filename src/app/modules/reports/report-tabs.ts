/*
 * Holds the tables that tie each report to a tab: its key, its title, the role that it needs and
 * the component that shows it. The report manager passes both tables to the tab strip and holds
 * the key of the active tab. PHONE_TABS refers to the entries of REPORT_TABS by key alone, so the
 * two tables have to change together.
 */
import type { PhoneTabs, RoleTab } from '../ui-components';
import { AlertsReportComponent } from './alerts-report';
import { AttendanceReportDashboardComponent } from './attendance-report';
import { BillingReportComponent } from './billing-report';
import { BusReportDashboardComponent } from './bus-report';
import { DailyBusReportDashboardComponent } from './daily-bus-report';
import { DailySummaryReportComponent } from './daily-summary-report';
import { DayReportDashboardComponent } from './day-report';
import { DriverDayReportDashboardComponent } from './driver-day-report';
import { DeviceAallocationReportComponent } from './device-allocation-report';
import { DeviceStatusReportComponent } from './device-status-report';
import { DeviceSummaryReportComponent } from './device-summary-report';
import { MonthlySummaryReportComponent } from './monthly-summary-report';
import { ShareTripReportComponent } from './share-trip-report';
import { StopsReportDashboardComponent } from './stops-report';
import { VehicleStatusReportComponent } from './vehicle-status-report';

/**
 * The key is what a link hands over to open a tab, so renaming one also means changing the links,
 * PHONE_TABS and, for 'day-report', the default in the report manager. Neither the title nor the
 * permission can be derived from it: 'device-status-report' is titled 'Device Report' and needs
 * DEVICE_REPORT, and 'stop-report' needs STOPS_REPORT. Take all three from the entry itself.
 */
export const REPORT_TABS: RoleTab[] = [
  {
    key: 'day-report',
    text: 'Day Report',
    permission: 'DAY_REPORT',
    component: DayReportDashboardComponent,
  },
  {
    key: 'attendance-report',
    text: 'Attendance Report',
    permission: 'ATTENDANCE_REPORT',
    component: AttendanceReportDashboardComponent,
  },
  {
    key: 'stop-report',
    text: 'Stop Report',
    permission: 'STOPS_REPORT',
    component: StopsReportDashboardComponent,
  },
  {
    key: 'alerts-report',
    text: 'Alert Report',
    permission: 'ALERTS_REPORT',
    component: AlertsReportComponent,
  },
  {
    key: 'monthly-summary-report',
    text: 'Monthly Summary Report',
    permission: 'MONTHLY_SUMMARY_REPORT',
    component: MonthlySummaryReportComponent,
  },
  {
    key: 'device-status-report',
    text: 'Device Report',
    permission: 'DEVICE_REPORT',
    component: DeviceStatusReportComponent,
  },
  {
    key: 'share-trip-report',
    text: 'Shared Trip Report',
    permission: 'SHARE_TRIP_REPORT',
    component: ShareTripReportComponent,
  },
  {
    key: 'device-summary-report',
    text: 'Device Summary Report',
    permission: 'DEVICE_SUMMARY_REPORT',
    component: DeviceSummaryReportComponent,
  },
  {
    key: 'device-allocation-report',
    text: 'Device Allocation Report',
    permission: 'DEVICE_ALLOCATION_REPORT',
    component: DeviceAallocationReportComponent,
  },
  {
    key: 'vehicle-status-report',
    text: 'Vehicle Status Report',
    permission: 'VEHICLE_STATUS_REPORT',
    component: VehicleStatusReportComponent,
  },
  {
    key: 'billing-report',
    text: 'Billing Report',
    permission: 'BILLING_REPORT',
    component: BillingReportComponent,
    inMenu: true,
  },
  {
    key: 'daily-summary-report',
    text: 'Day Summary Report',
    permission: 'DAILY_SUMMARY_REPORT',
    component: DailySummaryReportComponent,
    inMenu: true,
  },
  {
    key: 'driver-day-report',
    text: 'Driver Day Report',
    permission: 'DRIVER_DAY_REPORT',
    component: DriverDayReportDashboardComponent,
    inMenu: true,
  },
  // The keys of these two run against their names; links and roles know them so.
  {
    key: 'bus-report',
    text: 'Daily Bus Attendance report',
    permission: 'DAILY_BUS_REPORT',
    component: DailyBusReportDashboardComponent,
    inMenu: true,
  },
  {
    key: 'daily-bus-report',
    text: 'Bus Attendance report',
    permission: 'BUS_REPORT',
    component: BusReportDashboardComponent,
    inMenu: true,
  },
];

/**
 * Twelve of the fifteen tabs are named here; 'attendance-report', 'bus-report' and
 * 'daily-bus-report' are not. The order is its own and not that of REPORT_TABS:
 * 'daily-summary-report' comes fourth here, though it stands among the inMenu entries there. Each
 * key in narrowest also appears in keys, so a key dropped from the longer list should be looked
 * for in the shorter one too.
 */
export const PHONE_TABS: PhoneTabs = {
  keys: [
    'day-report',
    'stop-report',
    'alerts-report',
    'daily-summary-report',
    'monthly-summary-report',
    'device-status-report',
    'billing-report',
    'share-trip-report',
    'device-summary-report',
    'device-allocation-report',
    'vehicle-status-report',
    'driver-day-report',
  ],
  narrowest: [
    'day-report',
    'stop-report',
    'alerts-report',
    'daily-summary-report',
    'device-summary-report',
  ],
};
