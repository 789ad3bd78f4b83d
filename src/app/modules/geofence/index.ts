import type { Widget } from '../../core/framework-core';

export { DeviceGeofenceComponent } from './components/device-geofence/device-geofence.component';

export const GEOFENCE_COMPONENT_BUS: readonly Widget[] = [
  {
    name: 'GeofenceListComponent',
    load: () =>
      import('./components/geofence-list/geofence-list.component').then(
        (m) => m.GeofenceListComponent,
      ),
  },
  {
    name: 'ManageGeofenceComponent',
    load: () =>
      import('./components/manage-geofence/manage-geofence.component').then(
        (m) => m.ManageGeofenceComponent,
      ),
  },
];
