/**
 * What screens may ask of a map. Degrees, metres, screen pixels.
 *
 * It is a subset of the configured platform's own surface, so that platform serves it unchanged;
 * the embedded platform implements the same. `setMap(null)` takes a thing off; twice is harmless.
 */
export type Pos = LatLng | { lat: number; lng: number };
export type On = GeoMap | null;
export interface Px {
  x: number;
  y: number;
}
/** May hold NaN: such a point is never in view. */
export interface LatLng {
  lat(): number;
  lng(): number;
}
export interface LatLngBounds {
  extend(p: Pos): LatLngBounds;
  getCenter(): LatLng;
  getNorthEast(): LatLng;
  getSouthWest(): LatLng;
}
export interface Listener {
  remove(): void;
}
export interface Evented {
  // eslint-disable-next-line @typescript-eslint/no-explicit-any -- each event has its own arguments
  addListener(name: string, fn: (...args: any[]) => void): Listener;
}
/** User edits fire `insert_at(index)` and `set_at(index, old)`. */
export interface Path extends Evented {
  getLength(): number;
  getAt(i: number): LatLng;
  insertAt(i: number, p: LatLng): void;
  setAt(i: number, p: LatLng): void;
}

export interface MapOptions {
  center: Pos;
  zoom: number;
  /** Colour rules of the base map. */
  styles?: object[];
  mapTypeId?: 'roadmap' | 'terrain';
  minZoom?: number;
  maxZoom?: number;
  /** True: only the controls named below exist. */
  disableDefaultUI?: boolean;
  zoomControl?: boolean;
  mapTypeControl?: boolean;
  scaleControl?: boolean;
  rotateControl?: boolean;
  fullscreenControl?: boolean;
  streetViewControl?: false;
}
/** Pixels that a fitted view keeps free at each side. */
export interface Margins {
  top: number;
  right: number;
  bottom: number;
  left: number;
}
/** Events: `click` with `{latLng}`, `idle`. */
export interface GeoMap extends Evented {
  getDiv(): HTMLElement;
  setOptions(o: Partial<MapOptions>): void;
  /** Keeps the zoom. */
  setCenter(p: Pos): void;
  getCenter(): LatLng;
  getZoom(): number;
  getBounds(): LatLngBounds | undefined;
  setZoom(z: number): void;
  fitBounds(b: LatLngBounds, padding?: number | Margins): void;
  /** Slots of own buttons, by `ControlPosition`, in push order. */
  controls: { push(e: HTMLElement): number }[];
}
export interface OverlayView {
  onAdd(): void;
  draw(): void;
  onRemove(): void;
  setMap(m: On): void;
  getPanes(): { floatPane: HTMLElement; overlayMouseTarget: HTMLElement };
  /** Undefined until the map is ready. */
  getProjection():
    undefined | { fromLatLngToDivPixel(p: LatLng): Px; fromContainerPixelToLatLng(p: Px): LatLng };
}

export interface LineOptions {
  map?: On;
  path: Pos[];
  geodesic: true;
  strokeColor: string;
  strokeOpacity: number;
  strokeWeight: number;
  /** One arrow at the line's end and one every `repeat` pixels back along it, at every zoom. */
  icons?: { icon: { path: number }; offset: '100%'; repeat: string }[];
}
export interface Polyline {
  setMap(m: On): void;
  getPath(): Path;
}
export interface ShapeOptions {
  map?: On;
  fillColor?: string;
  fillOpacity?: number;
  zIndex?: number;
  strokeColor?: string;
  strokeOpacity?: number;
  strokeWeight?: number;
  clickable?: boolean;
  editable?: boolean;
  draggable?: boolean;
  /** The user has just drawn it: a finger may move it without a tap. */
  isDrawn?: boolean;
}
/** Events: `click`, `dragend`. A hidden shape has no handles and takes no clicks. */
export interface Shape extends Evented {
  setMap(m: On): void;
  setEditable(on: boolean): void;
  setVisible(on: boolean): void;
  getVisible(): boolean;
}
export interface Polygon extends Shape {
  getPath(): Path;
}
/** Events: `center_changed`, `radius_changed`. */
export interface Circle extends Shape {
  getCenter(): LatLng;
  getRadius(): number;
}
/** Event: `bounds_changed`. */
export interface Rectangle extends Shape {
  getBounds(): LatLngBounds;
}

export interface Directions {
  routes: {
    overview_path: LatLng[];
    legs: { steps: { instructions: string; distance?: { text: string } }[] }[];
  }[];
}
export interface DirectionsRequest {
  origin: string | Pos;
  destination: string | Pos;
  /** Their order is kept. */
  waypoints?: { location: string }[];
  travelMode: 'DRIVING' | 'WALKING';
  avoidTolls: true;
}
export interface DirectionsService {
  /**
   * `status` is "OK" or a word that the user reads: NOT_FOUND (no such place), ZERO_RESULTS (no
   * road between them), UNKNOWN_ERROR (the service was not reached).
   */
  route(q: DirectionsRequest, done: (r: Directions | null, status: string) => void): void;
}
export interface Place {
  name: string;
  formatted_address?: string;
  geometry?: { location: LatLng; viewport?: LatLngBounds };
}

export interface MapsPlatform {
  Map: new (e: HTMLElement, o: MapOptions) => GeoMap;
  LatLng: new (lat: number, lng: number) => LatLng;
  LatLngBounds: new () => LatLngBounds;
  OverlayView: new () => OverlayView;
  Polyline: new (o: LineOptions) => Polyline;
  Polygon: new (o: ShapeOptions & { paths: Pos[] }) => Polygon;
  Circle: new (o: ShapeOptions & { center: Pos; radius: number }) => Circle;
  Rectangle: new (
    o: ShapeOptions & { bounds: { north: number; south: number; east: number; west: number } },
  ) => Rectangle;
  TrafficLayer: new () => { setMap(m: On): void };
  DirectionsService: new () => DirectionsService;
  /** `resize`: the map's element has another size now. */
  event: { trigger(o: object, name: string): void };
  SymbolPath: { FORWARD_CLOSED_ARROW: number; FORWARD_OPEN_ARROW: number };
  ControlPosition: { TOP_CENTER: number; BOTTOM_CENTER: number; LEFT_BOTTOM: number };
  places: {
    suggest(text: string, near?: LatLngBounds): Promise<{ id: string; text: string }[]>;
    details(id: string): Promise<Place>;
  };
}
