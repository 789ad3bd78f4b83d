import type { Widget } from '../../core/framework-core';
import { DashboardVehicleListComponent } from './components/dashboard-vehicle-list/dashboard-vehicle-list.component';
import { VehicleListComponent } from './components/vehicle-list/vehicle-list.component';
import { VehicleTrackerComponent } from './components/vehicle-tracker/vehicle-tracker.component';

export { VehicleMessageBrokerService } from './services/vehicle-message-broker/vehicle-message-broker.service';

export const VECHILCE_COMPONENTS_BUS: readonly Widget[] = [
  { name: 'VehicleListComponent', component: VehicleListComponent },
  { name: 'VehicleTrackerComponent', component: VehicleTrackerComponent },
  { name: 'DashboardVehicleListComponent', component: DashboardVehicleListComponent },
];
