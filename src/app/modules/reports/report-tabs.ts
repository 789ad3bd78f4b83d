import type { PhoneTabs, RoleTab } from '../ui-components';
import { StopsReportDashboardComponent } from './stops-report';

export const REPORT_TABS: RoleTab[] = [
  {
    key: 'stop-report',
    text: 'Stop Report',
    permission: 'STOPS_REPORT',
    component: StopsReportDashboardComponent,
  },
];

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
