export { DeviceGeofenceComponent } from './components/device-geofence/device-geofence.component';
