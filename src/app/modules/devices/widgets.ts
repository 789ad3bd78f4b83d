/*
 * Lists the device screens by name, each with a loader that imports its component only when the
 * loader is called.
 */
import type { Widget } from '../../core/framework-core';

export const DEVICE_COMPONENTS_BUS: readonly Widget[] = [
  {
    name: 'DeviceListComponent',
    load: () => import('./device-list/device-list.component').then((m) => m.DeviceListComponent),
  },
  {
    name: 'AddDeviceComponent',
    load: () => import('./add-device/add-device.component').then((m) => m.AddDeviceComponent),
  },
  {
    name: 'EditDeviceComponent',
    load: () => import('./edit-device/edit-device.component').then((m) => m.EditDeviceComponent),
  },
];
