import { type GeoMap, type Margins, maps } from '../../../platform/maps';
import type { EpochMs, GeoPoint, MapMarkerDTO, NumberText } from '../../entity';
import { serverNow } from '../../utils';
import { VehiclePopup, vehicleLabel } from './overlays/vehicle-popup';
import { getLatLng, isPlace, toLatLng } from './places';
import { mapStatus, vehicleIcon } from './vehicle-state';

const FIT_PADDING_PX = 100;
/** Half a vehicle's picture. */
const NARROW_FIT_PADDING_PX = 24;
/** The mark at a trip's end stands as high above it. */
const PIN_PX = 64;
/** With the corner's own distance from the edges of the map. */
const CORNER_GAP_PX = 48;

/** Where maps open before anything is known. */
export const DEFAULT_CENTER = { latitude: 23.2, longitude: 80 };

/** Without a usable centre the map opens on the whole country. */
export function generateMap(
  host: HTMLElement,
  options: { center?: GeoPoint; zoom: number },
  styles?: object[],
): GeoMap {
  const center = options.center && toLatLng(options.center);
  return new (maps().Map)(host, {
    center: center && isPlace(center) ? center : toLatLng(DEFAULT_CENTER),
    zoom: options.zoom,
    styles,
    mapTypeId: 'roadmap',
    disableDefaultUI: true,
    zoomControl: true,
    mapTypeControl: true,
    scaleControl: true,
    rotateControl: true,
    fullscreenControl: true,
  });
}

/**
 * Shows all the points, clear of a `corner` that covers the lower left of the map. A single one
 * keeps the zoom, unless that is too far out to be of use.
 */
export function autoZoom(map: GeoMap, points: readonly GeoPoint[], corner?: HTMLElement): void {
  const places = points.map(toLatLng).filter(isPlace);
  if (!places.length) return;
  if (places.length === 1 && map.getZoom() < 9) map.setZoom(12);
  const bounds = new (maps().LatLngBounds)();
  for (const place of places) bounds.extend(place);
  // On a phone the full margin would push the view out until the fleet is a single dot.
  const padding = map.getDiv().clientWidth < 600 ? NARROW_FIT_PADDING_PX : FIT_PADDING_PX;
  map.fitBounds(bounds, corner?.offsetHeight ? marginsBeside(corner, map, padding) : padding);
}

/** A vehicle that is not yet on a map. */
export function createPopup(marker: MapMarkerDTO): VehiclePopup {
  const { label, speedKPH, timestamp, equipmentType } = marker;
  return new VehiclePopup(
    getLatLng(marker),
    vehicleLabel(label),
    marker.course,
    getCarName(speedKPH, timestamp, equipmentType),
  );
}

/** The picture for a vehicle's state on the fleet map. */
export function getCarName(
  knots: NumberText,
  deviceTime: EpochMs | undefined,
  equipmentType?: string,
): string {
  return vehicleIcon(equipmentType, mapStatus(knots, deviceTime, serverNow()));
}

/** Above the corner or beside it: where more of the map is left. */
function marginsBeside(corner: HTMLElement, map: GeoMap, padding: number): Margins {
  const { clientWidth, clientHeight } = map.getDiv();
  const { offsetWidth, offsetHeight } = corner;
  const isAbove = offsetHeight / clientHeight < offsetWidth / clientWidth;
  // A phone on its side leaves little height.
  const edge = Math.min(padding, clientHeight / 8);
  return {
    top: Math.max(edge, PIN_PX),
    right: edge,
    bottom: isAbove ? offsetHeight + CORNER_GAP_PX : edge,
    left: isAbove ? edge : offsetWidth + CORNER_GAP_PX,
  };
}
