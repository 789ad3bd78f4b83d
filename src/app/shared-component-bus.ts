/*
 * Joins the widget lists of the features into one flat list, which the signed-in routes provide as
 * WIDGETS and also hand to fetchLikely. The spreads run once, when this module is first evaluated,
 * and keep the order of the lists. Duplicates are not removed, so a name should occur only once
 * across the features.
 */
import type { Widget } from './core/framework-core';
import { BLK_COMPONENT_BUS } from './modules/bulk-upload/widgets';
import { DASHBOARD_COMPONENT_BUS } from './modules/dashboard/widgets';
import { DEVICE_COMPONENTS_BUS } from './modules/devices/widgets';
import { DRIVER_COMPONENTS_BUS } from './modules/drivers/widgets';
import { GEOFENCE_COMPONENT_BUS } from './modules/geofence/widgets';
import { REPORT_COMPONENT_BUS } from './modules/reports/widgets';
import { PHONEBOOK_COMPONENTS_BUS } from './modules/phonebook/widgets';
import { ROUTE_DASHBOARD_COMPONENT_BUS } from './modules/route-dashboard/widgets';
import { STUDENT_COMPONENTS_BUS } from './modules/school/widgets';
import { SHARED_MODULE_COMPONET_BUS } from './modules/sharing/widgets';
import { USER_MANAGEMENT_COMPONENT_BUS } from './modules/user-management/widgets';
import { VECHILCE_COMPONENTS_BUS } from './modules/vehicles/widgets';
import { USER_COMPONENT_BUS } from './modules/user/widgets';

/** The map column of the signed-in frame. */
export const APPLICATION_MAP: Widget = {
  name: 'ApplicationMapComponent',
  // The signed-in routes call this early in a wide window; a later call then gets the same module.
  load: () => import('./modules/common/application-map').then((m) => m.ApplicationMapComponent),
};

/**
 * Every widget that the frame, the view table or the left flap may name, list by list of the
 * features.
 */
export const SHARED_COMPONENT_BUS: readonly Widget[] = [
  APPLICATION_MAP,
  ...DASHBOARD_COMPONENT_BUS,
  ...GEOFENCE_COMPONENT_BUS,
  ...DEVICE_COMPONENTS_BUS,
  ...DRIVER_COMPONENTS_BUS,
  ...VECHILCE_COMPONENTS_BUS,
  ...SHARED_MODULE_COMPONET_BUS,
  ...REPORT_COMPONENT_BUS,
  ...BLK_COMPONENT_BUS,
  ...USER_COMPONENT_BUS,
  ...USER_MANAGEMENT_COMPONENT_BUS,
  ...PHONEBOOK_COMPONENTS_BUS,
  ...ROUTE_DASHBOARD_COMPONENT_BUS,
  ...STUDENT_COMPONENTS_BUS,
];
