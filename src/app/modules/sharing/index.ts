import type { Widget } from '../../core/framework-core';
import { ShareVehicleComponent } from './components/share-vehicle/share-vehicle.component';

export { SharingMessageService } from './services/sharing-message/sharing-message.service';

export const SHARED_MODULE_COMPONET_BUS: readonly Widget[] = [
  { name: 'ShareVehicleComponent', component: ShareVehicleComponent },
];
