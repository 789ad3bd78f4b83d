export { TripSummaryComponent } from './trip-summary.component';
export { type ShownTrip, TripViewerComponent } from './trip-viewer.component';
