export { Autocomplete } from './autocomplete';
export { DirectionsRenderer } from './directions-renderer';
export { InfoWindow } from './info-window';
export { MapOverlay } from './map-overlay';
export { Marker, type MarkerOptions } from './marker';
export { MarkerClusterer, type Clusterable } from './marker-clusterer';
export type { NamePlace, Named } from './names';
export { ShapeDrawing, type DrawnShape, type ShapeKind } from './shape-drawing';
