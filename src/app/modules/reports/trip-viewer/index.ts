export { TripSummaryComponent } from './trip-summary.component';
export { TripViewerComponent } from './trip-viewer.component';
