export { GoogleMapComponent } from './google-map/google-map.component';
export {
  LiveTrackingMapComponent,
  type CurrentMap,
} from './live-tracking-map/live-tracking-map.component';
export { TripEndTooltip, TripTooltip } from './overlays/trip-tooltip';
export { TRIP_START } from './trip-ends';
export { VehiclePopup, vehicleLabel } from './overlays/vehicle-popup';
export { mapsLoading } from './maps-loading';
export { type FoundPlace, PlaceSearchDirective } from './place-search.directive';
export { DEFAULT_CENTER, VehicleMapHelperService } from './vehicle-map-helper.service';
export { listStatus, movingStatus, trackerStatus, type VehicleStatusKey } from './vehicle-state';
export { Vehicle, VehicleTypeListService } from './vehicle-type-list.service';
export { VehicleGoogleMapComponent } from './vehicle-google-map/vehicle-google-map.component';
export { angleFromCoordinate } from './bearing';
export { ReplayControlsComponent } from './replay-controls/replay-controls.component';
export { isPlace, toLatLng } from './places';
export { type ReplayStage, replayMarker } from './replay-marker';
export { TripMapComponent } from './trip-map/trip-map.component';
export {
  type Clock,
  type ReplayFactor,
  type ReplayState,
  TripPlayer,
  tripPoints,
} from './trip-player';
