import type { Widget } from './core/framework-core';
import { BLK_COMPONENT_BUS } from './modules/bulk-upload';
import { DASHBOARD_COMPONENT_BUS } from './modules/dashboard';
import { DEVICE_COMPONENTS_BUS } from './modules/devices';
import { DRIVER_COMPONENTS_BUS } from './modules/drivers';
import { GEOFENCE_COMPONENT_BUS } from './modules/geofence';
import { REPORT_COMPONENT_BUS } from './modules/reports';
import { PHONEBOOK_COMPONENTS_BUS } from './modules/phonebook';
import { ROUTE_DASHBOARD_COMPONENT_BUS } from './modules/route-dashboard';
import { STUDENT_COMPONENTS_BUS } from './modules/school';
import { SHARED_MODULE_COMPONET_BUS } from './modules/sharing';
import { USER_MANAGEMENT_COMPONENT_BUS } from './modules/user-management';
import { VECHILCE_COMPONENTS_BUS } from './modules/vehicles';

/** Every widget that the view table or the left flap may name, list by list of the features. */
export const SHARED_COMPONENT_BUS: readonly Widget[] = [
  ...DASHBOARD_COMPONENT_BUS,
  ...GEOFENCE_COMPONENT_BUS,
  ...DEVICE_COMPONENTS_BUS,
  ...DRIVER_COMPONENTS_BUS,
  ...VECHILCE_COMPONENTS_BUS,
  ...SHARED_MODULE_COMPONET_BUS,
  ...REPORT_COMPONENT_BUS,
  ...BLK_COMPONENT_BUS,
  ...USER_MANAGEMENT_COMPONENT_BUS,
  ...PHONEBOOK_COMPONENTS_BUS,
  ...ROUTE_DASHBOARD_COMPONENT_BUS,
  ...STUDENT_COMPONENTS_BUS,
];
