import { Taken } from '../embedded/base-map/taken';
import { mercatorX, mercatorY } from '../embedded/mercator';
import type { GeoMap, LatLng, Listener, On, Px } from '../types';
import { ClusterBadge, SINGLE_FROM } from './cluster-badge';
import { gather } from './clusters';
import { boxAround, makeRoom, type Named } from './names';

/** What can be gathered: `setMap` shows and hides it. Names give way to each other. */
export interface Clusterable extends Partial<Named> {
  getPosition(): LatLng | undefined;
  getMap(): On;
  setMap(map: On): void;
}

/** As wide as a vehicle's picture: nearer ones would cover each other. */
const GRID_PX = 48;

/** Shows near overlays as one badge with their number, and each alone where there is room. */
export class MarkerClusterer {
  private overlays: Clusterable[] = [];
  private badges: ClusterBadge[] = [];
  /** The overlays outside all badges, in pixels of the whole map. */
  private alone: { thing: Clusterable; at: Px }[] = [];
  private zoom?: number;
  private readonly idle: Listener;

  /** `imagePath`: pictures 1 to 5 in place of the built-in badges, without "1.png". */
  constructor(
    private readonly map: GeoMap,
    overlays: Clusterable[] = [],
    private readonly options: { imagePath?: string } = {},
  ) {
    this.idle = map.addListener('idle', () => {
      // Also after a mere move: what comes into reach shows its name for the first time.
      if (this.zoom === map.getZoom()) this.placeNames();
      else this.gather();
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
    this.alone = [];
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
    this.alone = [];
    for (const group of groups) {
      const map = group.length > 1 ? null : this.map;
      for (const { overlay } of group) if (overlay.getMap() !== map) overlay.setMap(map);
      if (map) {
        this.alone.push({ thing: group[0].overlay, at: group[0] });
        continue;
      }
      const badge = new ClusterBadge(group, this.options.imagePath);
      badge.setMap(this.map);
      this.badges.push(badge);
    }
    this.placeNames();
  }

  private placeNames(): void {
    const taken = new Taken();
    const scale = 256 * 2 ** this.zoom!;
    const place = (at: LatLng) => ({
      x: mercatorX(at.lng()) * scale,
      y: mercatorY(at.lat()) * scale,
    });
    for (const { center, size } of this.badges) taken.take([boxAround(place(center), size)]);
    const view = this.map.getBounds();
    const [a, b] = view ? [place(view.getSouthWest()), place(view.getNorthEast())] : [];
    makeRoom(this.alone, taken, a && b && { x0: a.x, y0: b.y, x1: b.x, y1: a.y });
  }

  private removeBadges(): void {
    for (const badge of this.badges) badge.setMap(null);
    this.badges = [];
  }
}
