import { maps } from '../platform';
import { mercatorX, mercatorY } from '../embedded/mercator';
import type { GeoMap, LatLng, Listener, On } from '../types';
import { gather } from './clusters';
import { MapOverlay } from './map-overlay';
import { onTap } from './pointer';

/** What can be gathered: `setMap` shows and hides it. */
export interface Clusterable {
  getPosition(): LatLng | undefined;
  getMap(): On;
  setMap(map: On): void;
}

const GRID_PX = 60;
/** Vehicles parked side by side part here. */
const SINGLE_FROM = 17;

/** Shows near overlays as one badge with their number, and each alone where there is room. */
export class MarkerClusterer {
  private overlays: Clusterable[] = [];
  private badges: Badge[] = [];
  private zoom?: number;
  private readonly idle: Listener;

  /** `imagePath`: pictures 1 to 5 in place of the built-in badges, without "1.png". */
  constructor(
    private readonly map: GeoMap,
    overlays: Clusterable[] = [],
    private readonly options: { imagePath?: string } = {},
  ) {
    this.idle = map.addListener('idle', () => {
      if (this.zoom !== map.getZoom()) this.gather();
    });
    this.addMarkers(overlays);
  }

  addMarkers(overlays: Clusterable[]): void {
    this.overlays = [...new Set([...this.overlays, ...overlays])];
    this.gather();
  }

  /** Takes all overlays off the map and forgets them. */
  clearMarkers(): void {
    this.removeBadges();
    for (const overlay of this.overlays) overlay.setMap(null);
    this.overlays = [];
  }

  /** Ends all that follows the map; the overlays stay as they are. */
  unbindAll(): void {
    this.idle.remove();
    this.removeBadges();
  }

  private gather(): void {
    if (!this.overlays.length) return;
    this.removeBadges();
    this.zoom = this.map.getZoom();
    const scale = 256 * 2 ** this.zoom;
    const placed = this.overlays.flatMap((overlay) => {
      const at = overlay.getPosition();
      if (!at || !Number.isFinite(at.lat()) || !Number.isFinite(at.lng())) return [];
      return [{ overlay, at, x: mercatorX(at.lng()) * scale, y: mercatorY(at.lat()) * scale }];
    });
    const reach = this.zoom < SINGLE_FROM ? GRID_PX : 0;
    const groups = reach ? gather(placed, (point) => point, reach) : placed.map((one) => [one]);
    for (const group of groups) {
      const map = group.length > 1 ? null : this.map;
      for (const { overlay } of group) if (overlay.getMap() !== map) overlay.setMap(map);
      if (map) continue;
      const badge = new Badge(
        group.map(({ at }) => at),
        this.options.imagePath,
      );
      badge.setMap(this.map);
      this.badges.push(badge);
    }
  }

  private removeBadges(): void {
    for (const badge of this.badges) badge.setMap(null);
    this.badges = [];
  }
}

/** Sizes in pixels, from these numbers of members on. */
const SIZES = [
  { from: 2, size: 38 },
  { from: 10, size: 44 },
  { from: 50, size: 52 },
  { from: 200, size: 60 },
  { from: 1000, size: 70 },
];

class Badge extends MapOverlay {
  private readonly element = document.createElement('button');
  private readonly center: LatLng;

  constructor(
    private readonly members: LatLng[],
    imagePath: string | undefined,
  ) {
    super();
    const sum = members.reduce(
      ({ lat, lng }, at) => ({ lat: lat + at.lat(), lng: lng + at.lng() }),
      { lat: 0, lng: 0 },
    );
    const { length } = members;
    this.center = new (maps().LatLng)(sum.lat / length, sum.lng / length);

    const step = SIZES.filter(({ from }) => from <= length).length;
    const { element } = this;
    element.type = 'button';
    element.className = 'map-cluster';
    element.dataset['cluster'] = element.textContent = String(length);
    element.ariaLabel = `${length} vehicles`;
    element.title = 'Zoom in';
    element.style.setProperty('--size', `${SIZES[step - 1].size}px`);
    if (imagePath) {
      element.classList.add('map-cluster-picture');
      element.style.backgroundImage = `url(${JSON.stringify(`${imagePath}${step}.png`)})`;
    }
    onTap(element, () => this.zoomIn());
  }

  override onAdd(): void {
    this.getPanes().floatPane.append(this.element);
  }

  override onRemove(): void {
    this.element.remove();
  }

  override draw(): void {
    const projection = this.getProjection();
    if (!projection) return;
    const { x, y } = projection.fromLatLngToDivPixel(this.center);
    this.element.style.left = `${x}px`;
    this.element.style.top = `${y}px`;
    this.element.dataset['at'] = `${this.center.lat()},${this.center.lng()}`;
  }

  private zoomIn(): void {
    const map = this.getMap()!;
    const box = new (maps().LatLngBounds)();
    for (const at of this.members) box.extend(at);
    const [a, b] = [box.getSouthWest(), box.getNorthEast()];
    if (Math.max(b.lat() - a.lat(), b.lng() - a.lng()) > 1e-4) {
      map.fitBounds(box);
      return;
    }
    // All in one place: there is no box to fit, but they part further in.
    map.setCenter(this.center);
    map.setZoom(SINGLE_FROM);
  }
}
