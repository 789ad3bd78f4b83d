/*
 * Draws a route as an SVG path and turns drags and arrow keys on its handles into a new list of
 * places for `pull`. `show` needs the path before it makes handles, as each looks up its nearest
 * path point, and it sets the map last, as `onAdd` appends the handles that exist by then. A drag
 * or a key only moves a handle; `drop` is what reports the places.
 */
import { keepFromMap, svgElement } from '../embedded/dom';
import { ARROWS, followPointer } from '../embedded/drag';
import { GRIP, isPartOf } from '../embedded/press-nearest';
import type { GeoMap, LatLng } from '../types';
import { MapOverlay } from './map-overlay';

interface Handle {
  element: HTMLButtonElement;
  at: LatLng;
  /** The point of the route that it belongs to, wherever it is dragged. */
  along: number;
}

/**
 * The route's outline, wide enough to take hold of, and a handle on each place it was pulled over.
 * One more handle, at first on its middle, goes wherever the pointer is on the route.
 */
export class RouteHandles extends MapOverlay {
  private readonly drawing = svgElement('svg');
  private readonly line = svgElement('path');
  /**
   * The last one is the free handle, the others stand for pulled places. Empty when the route
   * can't be dragged.
   */
  private handles: Handle[] = [];
  private path: LatLng[] = [];

  /** `pull` gets all places to lead the route over, in its direction. */
  constructor(
    private readonly draggable: boolean,
    private readonly pull: (places: LatLng[]) => void,
  ) {
    super();
    this.drawing.classList.add('map-route');
    this.line.dataset['route'] = '';
    this.drawing.append(this.line);
    if (!draggable) return;
    this.line.classList.add('map-route-grip');
    this.line.addEventListener('pointermove', (event) => {
      // With a button held a drag may be under way, so the free handle stays where it is.
      if (!event.buttons) this.putOnRoute(this.free, event);
    });
    this.line.addEventListener('pointerdown', (event) => {
      this.putOnRoute(this.free, event);
      this.drag(this.free, event);
    });
    isPartOf(this, this.line);
    keepFromMap(this.line);
  }

  show(map: GeoMap, path: LatLng[], pulled: LatLng[]): void {
    this.path = path;
    const places = this.draggable ? [...pulled, path[path.length >> 1]] : [];
    this.handles = places.map((at) => this.makeHandle(at));
    this.setMap(map);
  }

  override onAdd(): void {
    const { overlayMouseTarget } = this.getPanes();
    overlayMouseTarget.append(this.drawing, ...this.handles.map(({ element }) => element));
  }

  override onRemove(): void {
    this.drawing.remove();
    for (const { element } of this.handles) element.remove();
  }

  override draw(): void {
    const projection = this.getProjection();
    if (!projection) return;
    const points = this.path.map((at) => projection.fromLatLngToDivPixel(at));
    // Points (1, 2) and (3, 4) become "M1 2L3 4".
    this.line.setAttribute('d', `M${points.map(({ x, y }) => `${x} ${y}`).join('L')}`);
    for (const handle of this.handles) this.place(handle, handle.at);
  }

  /** The handle that stands for no place yet. */
  private get free(): Handle {
    return this.handles[this.handles.length - 1];
  }

  private makeHandle(at: LatLng): Handle {
    const element = document.createElement('button');
    const handle = { element, at, along: this.nearest(at) };
    element.type = 'button';
    element.className = 'map-route-handle';
    element.setAttribute(GRIP, '');
    element.ariaLabel = element.title = 'Drag route';
    element.addEventListener('pointerdown', (event) => this.drag(handle, event));
    element.addEventListener('keydown', (event) => this.nudge(handle, event));
    element.addEventListener('click', (event) => {
      event.stopPropagation();
      // Enter lets go of a handle that the arrow keys have moved.
      if (event.detail === 0) this.drop(handle);
    });
    isPartOf(this, element);
    keepFromMap(element);
    return handle;
  }

  private place(handle: Handle, at: LatLng): void {
    handle.at = at;
    const { x, y } = this.getProjection()!.fromLatLngToDivPixel(at);
    handle.element.style.left = `${x}px`;
    handle.element.style.top = `${y}px`;
  }

  /**
   * Unlike `place` alone, this also renews `along`. A drag leaves `along` as it was, so a handle
   * pulled far off keeps its turn among the places.
   */
  private putOnRoute(handle: Handle, event: PointerEvent): void {
    this.place(handle, this.under(event));
    handle.along = this.nearest(handle.at);
  }

  private drag(handle: Handle, down: PointerEvent): void {
    // Any button but the main one is ignored.
    if (down.button) return;
    // Kept for a drag that ends without an event: the handle then returns here and `pull` isn't
    // called.
    const from = handle.at;
    followPointer(
      handle.element,
      down,
      (event) => this.place(handle, this.under(event)),
      (event) => (event ? this.drop(handle) : this.place(handle, from)),
    );
  }

  /**
   * Moves the handle 10 pixels, or 50 with Shift, from its present middle on the page, so repeated
   * presses add up. Other keys pass untouched, among them Enter, which clicks the button and so
   * drops the handle.
   */
  private nudge(handle: Handle, event: KeyboardEvent): void {
    const arrow = ARROWS[event.key];
    if (!arrow) return;
    event.preventDefault();
    event.stopPropagation();
    const step = event.shiftKey ? 50 : 10;
    const { left, top, width, height } = handle.element.getBoundingClientRect();
    const clientX = left + width / 2 + arrow[0] * step;
    const clientY = top + height / 2 + arrow[1] * step;
    this.place(handle, this.under({ clientX, clientY }));
  }

  private drop(dropped: Handle): void {
    // The free handle counts only when it is the one dropped. With pulled handles along 10 and 40
    // and the free one along 25, dropping the free one gives 10, 25, 40; dropping another gives
    // 10, 40. `filter` makes a new array, so sorting it leaves the free handle last in `handles`.
    const places = this.handles.filter((handle) => handle === dropped || handle !== this.free);
    this.pull(places.sort((a, b) => a.along - b.along).map(({ at }) => at));
  }

  /**
   * Returns an index into `path`, the earlier one when two points are equally near.
   */
  private nearest(to: LatLng): number {
    // Near enough to flat for telling which of two points is closer.
    const wide = Math.cos((to.lat() * Math.PI) / 180);
    // Degrees of longitude shrink towards the poles: at latitude 60 one counts as half a degree of
    // latitude.
    const away = (at: LatLng) => Math.hypot(at.lat() - to.lat(), (at.lng() - to.lng()) * wide);
    return this.path.reduce((best, at, i) => (away(at) < away(this.path[best]) ? i : best), 0);
  }
}
