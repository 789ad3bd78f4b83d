export { DeviceGeofenceComponent } from './components/device-geofence/device-geofence.component';
export { fencesOfDevice } from './fences-of-device';
