export { DeviceGeofenceComponent } from './device-geofence/device-geofence.component';
export { fencesOfDevice } from './fences-of-device';
