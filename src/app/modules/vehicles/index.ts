import type { Widget } from '../../core/framework-core';

export { VehicleMessageBrokerService } from './services/vehicle-message-broker/vehicle-message-broker.service';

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
