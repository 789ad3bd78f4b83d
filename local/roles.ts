import { ROLE_KEYS, type RoleKey } from '../src/app/entity/roles';

/** Lesser forms of other keys: whoever holds both forms sees each twice. */
const LESSER: RoleKey[] = ['NO_HREF_USER', 'VEHICLE_TRACKING_STATUS'];

/** May do everything. */
export const OWNER_ROLES = ROLE_KEYS.filter((key) => !LESSER.includes(key));

/** Follows some of the fleet's vehicles, changes nothing. */
export const DISPATCHER_ROLES: RoleKey[] = [
  'HOME',
  'MY_VEHICLES',
  'MONITOR_LAST_LOCATION',
  'SHARE_LOCATION',
  'REPORTS',
  'DAY_REPORT',
  'VEHICLE_STATUS',
  'FETCH_USER_PROFILE',
  'CHANGE_PASSWORD',
  'HELP',
];

/** Has vehicles in the fleet, and pays for them. */
export const CLIENT_ROLES: RoleKey[] = [
  ...DISPATCHER_ROLES,
  'ALERTS_REPORT',
  'BILLING_EXPECTED_EXPENSES',
  'BILLING_REPORT',
  'DAILY_SUMMARY_REPORT',
  'MONTHLY_SUMMARY_REPORT',
  'SHARE_TRIP_REPORT',
  'STOPS_REPORT',
  'VEHICLE_STATUS_REPORT',
];

/** Looks after its buses, its students and their parents. */
export const SCHOOL_ROLES: RoleKey[] = [
  ...DISPATCHER_ROLES,
  'ADMIN',
  'ATTENDANCE_REPORT',
  'BULK_REGISTRATION',
  'BUS_REPORT',
  'DAILY_BUS_REPORT',
  'HREF_STUDENT',
  'INAPP_NOTIFICATION',
  'INAPP_NOTIFICATION_MESSAGE',
  'INAPP_NOTIFICATION_START_TIME',
  'ROUTE_DASHBOARD',
  'SHARE_ROUTE',
  'STOPPAGE',
  'STUDENT',
  'VEHICLE_STATUS_REPORT',
];

/** Sees the child's bus while it is on its way. */
export const PARENT_ROLES: RoleKey[] = [
  'MY_VEHICLES',
  'VEHICLE_TRACKING_STATUS',
  'INAPP_NOTIFICATION',
  'INAPP_NOTIFICATION_MESSAGE',
  'INAPP_NOTIFICATION_START_TIME',
  'FETCH_USER_PROFILE',
  'HELP',
];
