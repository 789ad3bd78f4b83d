/*
 * Lists the share form by name, with a function that imports its code when called.
 */
import type { Widget } from '../../core/framework-core';

export const SHARED_MODULE_COMPONET_BUS: readonly Widget[] = [
  {
    name: 'ShareVehicleComponent',
    load: () =>
      import('./share-vehicle/share-vehicle.component').then((m) => m.ShareVehicleComponent),
  },
];
