export {
  Autocomplete,
  DirectionsRenderer,
  InfoWindow,
  Marker,
  MarkerClusterer,
  PlacedElement,
  ShapeDrawing,
  type Clusterable,
  type DrawnShape,
  type MarkerOptions,
  type NamePlace,
  type Named,
  type ShapeKind,
} from './kit';
export { loadMaps, maps } from './platform';
export { addStyles } from './styles';
export type * from './types';
