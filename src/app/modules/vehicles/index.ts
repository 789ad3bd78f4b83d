import type { Widget } from '../../core/framework-core';
import { VehicleListComponent } from './components/vehicle-list/vehicle-list.component';

export { VehicleMessageBrokerService } from './services/vehicle-message-broker/vehicle-message-broker.service';

export const VECHILCE_COMPONENTS_BUS: readonly Widget[] = [
  { name: 'VehicleListComponent', component: VehicleListComponent },
];
