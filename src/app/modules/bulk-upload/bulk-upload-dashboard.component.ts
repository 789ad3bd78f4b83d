/*
 * Gathers the bulk operations as tabs on one page. A constant table pairs the key, label and
 * permission name of each tab with the component that does the work. The page hands this table to
 * the shared tab component, along with a signal for the key of the active tab. That binding is
 * two-way, so a change of tab made there comes back into the signal.
 */
import { ChangeDetectionStrategy, Component, signal } from '@angular/core';

import { type RoleTab, RoleTabsComponent } from '../ui-components';
import {
  ShareVehiclesComponent,
  TransferDeviceComponent,
  UnShareVehiclesComponent,
} from './hand-over/hand-over-tabs';
import { ShareRouteComponent } from './share-route/share-route.component';
import { BulkUserRegistrationComponent } from './uploads/bulk-user-registration.component';
import { UploadDevicesComponent } from './uploads/upload-devices.component';

// prettier-ignore
const TABS: RoleTab[] = [
  { key: 'transfer-devices', text: 'Vehicle Shift', permission: 'VEHICLE_SHIFT', component: TransferDeviceComponent },
  { key: 'upload-devices', text: 'Upload Devices', permission: 'BULK_UPLOAD', component: UploadDevicesComponent, wideOnly: true },
  { key: 'share-vehicles', text: 'Share Vehicle', permission: 'SHARE_VEHICLE', component: ShareVehiclesComponent },
  { key: 'share-route', text: 'Share Route', permission: 'SHARE_ROUTE', component: ShareRouteComponent },
  { key: 'unshare-vehicles', text: 'UnShare Vehicle', permission: 'UNSHARE_VEHICLE', component: UnShareVehiclesComponent },
  { key: 'bulk-user-registration', text: 'Bulk User Registration', permission: 'BULK_REGISTRATION', component: BulkUserRegistrationComponent },
];

/** What is done to many vehicles, devices or users at once. */
@Component({
  selector: 'vk-bulk-upload-dashboard',
  imports: [RoleTabsComponent],
  template: `
    <h1 class="visually-hidden">Bulk Operations</h1>
    <vk-role-tabs pills label="Bulk Operations" [tabs]="tabs" [(active)]="activeTab" />
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class BulkUploadDashboardComponent {
  protected readonly tabs = TABS;
  /**
   * Names the tab that is open at first, so it has to equal one of the keys in TABS.
   */
  protected readonly activeTab = signal('transfer-devices');
}
