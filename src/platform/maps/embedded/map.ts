import L from 'leaflet';

import type { GeoMap, LatLngBounds as Bounds, MapOptions, Margins, Pos } from '../types';
import type { BaseLayer } from './base-map';
import { Controls } from './controls';
import { noClickAfterDrag } from './dom';
import { Events } from './events';
import { isPlace, LatLng, LatLngBounds, plain, type PlainPos } from './geo';
import { finishZoom } from './leaflet-private';
import { latitudeOf, longitudeOf, mercatorX, mercatorY } from './mercator';
import { Stage } from './stage';

const DEEPEST_ZOOM = 20;
const DEFAULT_PADDING_PX = 45;
/** A view that is being moved step by step is not idle between two steps. */
const QUIET_MS = 40;

export class EmbeddedMap extends Events implements GeoMap {
  /** For the layers of this platform alone. */
  readonly leaflet: L.Map;
  readonly stage: Stage;
  readonly controls: { push(element: HTMLElement): number }[];

  private readonly root: HTMLElement;
  private readonly buttons: Controls;
  private readonly sizes = new ResizeObserver(() => {
    this.restOffPage();
    this.resize();
  });
  /** The layers of a map that has left the page. */
  private resting: L.Layer[] | null = null;
  /** Requests since the last one to fit the view, for as long as the map has no area. */
  private waiting: (() => void)[] = [];
  /** The centre as it was asked for: on the screen it stands to the nearest pixel. */
  private center: PlainPos | null = null;
  private ownMove = false;
  private hasOtherLook = false;
  private quiet?: ReturnType<typeof setTimeout>;
  private resizeAsked = false;
  private options: Partial<MapOptions>;

  constructor(
    private readonly host: HTMLElement,
    options: MapOptions,
    private readonly base?: BaseLayer,
  ) {
    super();
    this.options = { ...options };
    this.root = document.createElement('div');
    this.root.className = 'map-root';
    this.root.role = 'region';
    this.root.ariaLabel = 'Map';
    if (getComputedStyle(host).position === 'static') host.style.position = 'relative';
    host.replaceChildren(this.root);

    const still = matchMedia('(prefers-reduced-motion: reduce)').matches;
    this.leaflet = L.map(this.root, {
      zoomControl: false,
      attributionControl: false,
      boxZoom: false,
      trackResize: false,
      bounceAtZoomLimits: false,
      // One notch of a wheel is one zoom level.
      wheelPxPerZoomLevel: 120,
      minZoom: options.minZoom ?? 0,
      maxZoom: options.maxZoom ?? DEEPEST_ZOOM,
      zoomAnimation: !still,
      fadeAnimation: !still,
      inertia: !still,
    });
    if (still) this.panAtOnce();
    L.control.attribution({ prefix: false }).addTo(this.leaflet);
    if (base) this.leaflet.addLayer(base.on('load', () => this.showState()));
    this.stage = new Stage(this.leaflet);
    this.buttons = new Controls(this, this.root);
    this.controls = this.buttons.slots;

    const center = plain(options.center);
    this.center = isPlace(center) ? center : { lat: 0, lng: 0 };
    this.show(this.center, options.zoom);
    this.leaflet.on('move', () => {
      if (!this.ownMove) this.center = null;
      this.moved();
    });
    noClickAfterDrag(this.root);
    this.root.addEventListener('click', (event) => this.click(event));
    this.root.addEventListener('focusin', ({ target }) => this.bringIntoView(target as Element));
    this.setOptions(options);
    this.sizes.observe(this.root);
    this.resize();
    this.moved();
  }

  getDiv(): HTMLElement {
    return this.host;
  }

  setOptions(options: Partial<MapOptions>): void {
    this.options = { ...this.options, ...options };
    const { minZoom = 0, maxZoom = DEEPEST_ZOOM } = this.options;
    const zoom = options.zoom ?? this.getZoom();
    // First into the limits, at once: Leaflet would glide there.
    if (zoom < minZoom || zoom > maxZoom || options.zoom !== undefined) {
      Object.assign(this.leaflet.options, { minZoom, maxZoom });
      this.setZoom(zoom);
    }
    this.leaflet.setMinZoom(minZoom).setMaxZoom(maxZoom);
    if (options.center) this.setCenter(options.center);
    if (options.styles || options.mapTypeId) this.setLook(false);
    this.buttons.update(this.options);
  }

  get hasLooks(): boolean {
    return !!this.base?.setLook;
  }

  /** For the user: from the map's own look to another one, and back. */
  changeLook(): void {
    this.setLook(!this.hasOtherLook);
  }

  setCenter(pos: Pos): void {
    const center = plain(pos);
    if (!isPlace(center)) return;
    this.request(() => {
      this.center = center;
      this.show(center, this.getZoom());
    });
  }

  getCenter(): LatLng {
    const { lat, lng } = this.center ?? this.leaflet.getCenter().wrap();
    return new LatLng(lat, lng);
  }

  getZoom(): number {
    return this.leaflet.getZoom();
  }

  setZoom(zoom: number): void {
    if (Number.isFinite(zoom)) this.request(() => this.show(plain(this.getCenter()), zoom));
  }

  getBounds(): LatLngBounds | undefined {
    if (!this.stage.ready) return undefined;
    const view = this.leaflet.getBounds();
    return new LatLngBounds(view.getSouth(), view.getWest(), view.getNorth(), view.getEast());
  }

  fitBounds(bounds: Bounds, padding: number | Margins = DEFAULT_PADDING_PX): void {
    const corners = [plain(bounds.getSouthWest()), plain(bounds.getNorthEast())];
    if (!corners.every(isPlace)) return;
    this.resize();
    if (this.stage.ready) {
      this.fit(corners, padding);
    } else {
      this.waiting = [() => this.fit(corners, padding)];
    }
  }

  /** The map's element may have another size now. Many calls in one go are one look. */
  resizeSoon(): void {
    if (this.resizeAsked) return;
    this.resizeAsked = true;
    queueMicrotask(() => {
      this.resizeAsked = false;
      this.resize();
    });
  }

  private setLook(other: boolean): void {
    this.hasOtherLook = other;
    const { styles, mapTypeId } = this.options;
    // Colour rules make both map types look the same: there the other look is the one without them.
    const otherType = styles || mapTypeId === 'terrain' ? 'roadmap' : 'terrain';
    this.base?.setLook?.(other ? { mapTypeId: otherType } : this.options);
  }

  private request(change: () => void): void {
    change();
    if (this.waiting.length) this.waiting.push(change);
  }

  private fit([southWest, northEast]: PlainPos[], padding: number | Margins): void {
    const [x0, x1] = [mercatorX(southWest.lng), mercatorX(northEast.lng)];
    const [y0, y1] = [mercatorY(northEast.lat), mercatorY(southWest.lat)];
    const size = this.leaflet.getSize();
    const { top, right, bottom, left } =
      typeof padding === 'number' ? evenMargins(padding, size) : padding;
    const [width, height] = [size.x - left - right, size.y - top - bottom];
    const fits = Math.min(Math.max(1, width) / (x1 - x0), Math.max(1, height) / (y1 - y0)) / 256;
    // A single point has no size to choose a zoom by.
    const wanted = fits === Infinity ? this.getZoom() : Math.floor(Math.log2(fits));
    const zoom = Math.min(Math.max(wanted, this.leaflet.getMinZoom()), this.leaflet.getMaxZoom());
    const worldPx = 256 * 2 ** zoom;
    const center = {
      lat: latitudeOf((y0 + y1) / 2 + (bottom - top) / 2 / worldPx),
      lng: longitudeOf((x0 + x1) / 2 + (right - left) / 2 / worldPx),
    };
    this.center = center;
    this.show(center, zoom);
  }

  private show(center: PlainPos, zoom: number): void {
    this.ownMove = true;
    finishZoom(this.leaflet);
    this.leaflet.setView([center.lat, center.lng], zoom, { animate: false });
    this.ownMove = false;
  }

  private resize(): void {
    const { clientWidth, clientHeight } = this.root;
    const hasArea = !!clientWidth && !!clientHeight;
    this.base?.setSeen?.(hasArea);
    if (!hasArea) return;
    const size = this.leaflet.getSize();
    if (this.stage.ready && size.x === clientWidth && size.y === clientHeight) return;
    const center = plain(this.getCenter());
    this.ownMove = true;
    this.leaflet.invalidateSize({ animate: false });
    this.leaflet.setView([center.lat, center.lng], this.getZoom(), { animate: false });
    this.ownMove = false;
    this.stage.resized();
    // On paper, which may be narrower, the middle stays the middle.
    this.root.style.setProperty('--width', `${clientWidth}px`);
    this.root.style.setProperty('--height', `${clientHeight}px`);
    const waiting = this.waiting;
    this.waiting = [];
    for (const change of waiting) change();
    this.moved();
  }

  private moved(): void {
    const center = this.getCenter();
    const place = `${center.lat().toFixed(6)},${center.lng().toFixed(6)}`;
    this.root.dataset['view'] = `${place},${this.getZoom()}`;
    clearTimeout(this.quiet);
    this.quiet = setTimeout(() => this.settle(), QUIET_MS);
    this.showState();
  }

  private settle(): void {
    this.quiet = undefined;
    // A map that left the page, or has not been seen yet, tells nothing.
    if (!this.root.isConnected || !this.stage.ready) return;
    this.showState();
    this.fire('idle');
  }

  private showState(): void {
    const isLoading = (this.base as Partial<L.GridLayer> | undefined)?.isLoading?.();
    this.root.dataset['state'] = this.quiet || isLoading ? 'busy' : 'idle';
  }

  /** Without a page the base map asks for nothing, and no keys are listened to. */
  private restOffPage(): void {
    if (this.root.isConnected && this.resting) {
      for (const layer of this.resting) this.leaflet.addLayer(layer);
      this.resting = null;
      this.leaflet.keyboard.enable();
    } else if (!this.root.isConnected && !this.resting) {
      const layers: L.Layer[] = [];
      this.leaflet.eachLayer((layer) => layers.push(layer));
      for (const layer of layers) layer.remove();
      this.resting = layers;
      this.leaflet.keyboard.disable();
    }
  }

  /** The tab key also reaches what lies outside the view, or under the map's buttons. */
  private bringIntoView(target: Element): void {
    if (!this.stage.element.contains(target) || !target.matches(':focus-visible')) return;
    const { left, top, width, height } = target.getBoundingClientRect();
    const view = this.root.getBoundingClientRect();
    const middle = { x: left + width / 2 - view.left, y: top + height / 2 - view.top };
    const isInside =
      middle.x > 0 && middle.y > 0 && middle.x < view.width && middle.y < view.height;
    const onTop = document.elementFromPoint(left + width / 2, top + height / 2);
    if (!isInside || onTop?.closest('[data-slot]'))
      this.setCenter(this.stage.toLatLng(this.stage.fromContainer(middle)));
  }

  private click(event: MouseEvent): void {
    const target = event.target as Element;
    if (!this.root.isConnected || target.closest('[data-slot], .leaflet-control')) return;
    this.fire('click', { latLng: this.stage.toLatLng(this.stage.fromEvent(event)) });
  }

  private panAtOnce(): void {
    const panBy = this.leaflet.panBy;
    this.leaflet.panBy = (offset, options) =>
      panBy.call(this.leaflet, offset, { ...options, animate: false });
  }
}

/** Half of a small map is left for what it shows. */
function evenMargins(px: number, { x, y }: L.Point): Margins {
  const [beside, above] = [Math.min(px, x / 4), Math.min(px, y / 4)];
  return { top: above, right: beside, bottom: above, left: beside };
}
