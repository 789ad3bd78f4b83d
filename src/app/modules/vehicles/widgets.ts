import type { Widget } from '../../core/framework-core';

export const VECHILCE_COMPONENTS_BUS: readonly Widget[] = [
  {
    name: 'VehicleListComponent',
    isLikely: true,
    load: () =>
      import('./components/vehicle-list/vehicle-list.component').then(
        (m) => m.VehicleListComponent,
      ),
  },
  {
    name: 'LiveTrackingViewComponent',
    load: () =>
      import('./components/live-tracking-view/live-tracking-view.component').then(
        (m) => m.LiveTrackingViewComponent,
      ),
  },
  {
    name: 'VehicleTrackerComponent',
    load: () =>
      import('./components/vehicle-tracker/vehicle-tracker.component').then(
        (m) => m.VehicleTrackerComponent,
      ),
  },
  {
    name: 'DashboardVehicleListComponent',
    load: () =>
      import('./components/dashboard-vehicle-list/dashboard-vehicle-list.component').then(
        (m) => m.DashboardVehicleListComponent,
      ),
  },
];
