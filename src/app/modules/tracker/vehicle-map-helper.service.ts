import { Injectable } from '@angular/core';

import { environment } from '../../../environments/environment';
import {
  type Clusterable,
  type GeoMap,
  type LatLng,
  type LatLngBounds,
  type Margins,
  MarkerClusterer,
  type Polyline,
  maps,
} from '../../../platform/maps';
import type { EpochMs, GeoPoint, MapMarkerDTO, NumberText, TripRow } from '../../entity';
import { serverNow } from '../../utils';
import { type Moveable, glide } from './glide';
import { VehiclePopup, vehicleLabel } from './overlays/vehicle-popup';
import { isPlace, toLatLng } from './places';
import { type LinePoint, arrowLine, tripRuns } from './trip-lines';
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

/**
 * What the maps with vehicles share. Each map has an instance of its own, which holds its
 * clusterer.
 */
@Injectable({ providedIn: 'root' })
export class VehicleMapHelperService {
  /** Of a marker's move to a new position. */
  readonly steps = 100;
  readonly delay = 10;

  markerCluster?: MarkerClusterer;

  /** Without a usable centre the map opens on the whole country. */
  generateMap(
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

  getLatLng(point: GeoPoint): LatLng {
    const { lat, lng } = toLatLng(point);
    return new (maps().LatLng)(lat, lng);
  }

  setCenter(map: GeoMap, point: GeoPoint): void {
    const center = toLatLng(point);
    if (isPlace(center)) map.setCenter(center);
  }

  /**
   * Shows all the points, clear of a `corner` that covers the lower left of the map. A single one
   * keeps the zoom, unless that is too far out to be of use.
   */
  autoZoom(map: GeoMap, points: readonly GeoPoint[], corner?: HTMLElement): void {
    const places = points.map(toLatLng).filter(isPlace);
    if (!places.length) return;
    if (places.length === 1 && map.getZoom() < 9) map.setZoom(12);
    const bounds = new (maps().LatLngBounds)();
    for (const place of places) bounds.extend(place);
    this.fitBounds(map, bounds.getNorthEast(), bounds.getSouthWest(), corner);
  }

  fitBounds(map: GeoMap, northEast: LatLng, southWest: LatLng, corner?: HTMLElement): void {
    // On a phone the full margin would push the view out until the fleet is a single dot.
    const padding = map.getDiv().clientWidth < 600 ? NARROW_FIT_PADDING_PX : FIT_PADDING_PX;
    map.fitBounds(
      this.generateBounds(northEast, southWest),
      corner?.offsetHeight ? marginsBeside(corner, map, padding) : padding,
    );
  }

  generateBounds(northEast: LatLng, southWest: LatLng): LatLngBounds {
    return new (maps().LatLngBounds)().extend(southWest).extend(northEast);
  }

  addCluster(map: GeoMap): void {
    this.markerCluster = newCluster(map);
  }

  setCluster(map: GeoMap, overlays: Clusterable[]): void {
    this.markerCluster ??= newCluster(map);
    this.markerCluster.addMarkers(overlays);
  }

  /** Gathers these overlays in place of those before, without taking any off the map first. */
  replaceCluster(map: GeoMap, overlays: Clusterable[]): void {
    this.markerCluster?.unbindAll();
    this.addCluster(map);
    this.setCluster(map, overlays);
  }

  /** Also ends what follows the map. */
  killCluster(): void {
    this.markerCluster?.unbindAll();
    this.removeFromCluster();
  }

  removeFromCluster(): void {
    this.markerCluster?.clearMarkers();
  }

  addMarker(map: GeoMap, marker: MapMarkerDTO): VehiclePopup {
    const popup = this.createPopup(marker);
    popup.setMap(map);
    return popup;
  }

  /** The same, not yet on a map. */
  createPopup(marker: MapMarkerDTO): VehiclePopup {
    const { label, speedKPH, timestamp, equipmentType } = marker;
    return new VehiclePopup(
      this.getLatLng(marker),
      vehicleLabel(label),
      marker.course,
      this.getCarName(speedKPH, timestamp, serverNow(), equipmentType),
    );
  }

  /** The picture for a vehicle's state on the fleet map. */
  getCarName(
    knots: NumberText,
    deviceTime: EpochMs | undefined,
    now: EpochMs,
    equipmentType?: string,
  ): string {
    return vehicleIcon(equipmentType, mapStatus(knots, deviceTime, now));
  }

  /**
   * Turns the marker where it stands, then glides it to the target in about a second. `done` runs at
   * the end, or at once when there is nothing to move; never when the next move takes over.
   */
  moveMarker(
    _map: GeoMap,
    marker: Moveable,
    target: GeoPoint,
    course: NumberText,
    done: () => void = () => undefined,
    carName?: string,
  ): void {
    const from = marker.getPosition();
    if (from) marker.setPosition(from, course, carName);
    const { steps, delay } = this;
    glide(marker, { to: toLatLng(target), course, steps, delayMs: delay, done });
  }

  /** The way that a vehicle has travelled, which grows at its beginning. */
  setPathWithoutArrow(map: GeoMap, pairs: [latitude: number, longitude: number][]): Polyline {
    return new (maps().Polyline)({
      map,
      path: pairs.map(([lat, lng]) => ({ lat, lng })).filter(isPlace),
      geodesic: true,
      strokeColor: '#025094',
      strokeOpacity: 1,
      strokeWeight: 2.4,
    });
  }

  /** Draws a trip, red where it was faster than the limit in km/h. */
  createTripPolyline(
    rows: readonly TripRow[],
    speedLimit: number | null | undefined,
    map: GeoMap,
  ): Polyline[] {
    const arrow = maps().SymbolPath.FORWARD_CLOSED_ARROW;
    return tripRuns(rows, speedLimit ?? NaN).map(({ points, isTooFast }) =>
      isTooFast
        ? this.createDangerPolyline(points, arrow, map)
        : this.createInfoPolyline(points, arrow, map),
    );
  }

  createInfoPolyline(points: LinePoint[], arrow: number, map: GeoMap): Polyline {
    return arrowLine(points, '#0e518c', arrow, map);
  }

  createDangerPolyline(points: LinePoint[], arrow: number, map: GeoMap): Polyline {
    return arrowLine(points, '#FF0000', arrow, map);
  }

  /** A whole trip in one colour. */
  createDarkPolyline(points: LinePoint[], arrow: number, map: GeoMap): Polyline {
    return arrowLine(points, 'black', arrow, map);
  }
}

const newCluster = (map: GeoMap) =>
  new MarkerClusterer(map, [], { imagePath: environment.maps.clusterPictures });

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
