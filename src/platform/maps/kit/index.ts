export { Autocomplete } from './autocomplete';
export { DirectionsRenderer } from './directions-renderer';
export { InfoWindow } from './info-window';
export { Marker, type MarkerOptions } from './marker';
export { MarkerClusterer, type Clusterable } from './marker-clusterer';
export { PlacedElement } from './placed-element';
export type { NamePlace, Named } from './names';
export { ShapeDrawing, type DrawnShape, type ShapeKind } from './shape-drawing';
