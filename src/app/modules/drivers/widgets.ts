/*
 * Lists the driver screens by name, each with a loader that imports its component only when the
 * loader is called.
 */
import type { Widget } from '../../core/framework-core';

export const DRIVER_COMPONENTS_BUS: readonly Widget[] = [
  {
    name: 'DriverListComponent',
    load: () => import('./driver-list/driver-list.component').then((m) => m.DriverListComponent),
  },
  {
    name: 'AddDriverComponent',
    load: () => import('./add-driver/add-driver.component').then((m) => m.AddDriverComponent),
  },
  {
    name: 'EditDriverComponent',
    load: () => import('./edit-driver/edit-driver.component').then((m) => m.EditDriverComponent),
  },
];
