import L from 'leaflet';

import type { LatLng as Point, Px } from '../types';
import { add, svgElement } from './dom';
import { guarded } from './events';
import { LatLng } from './geo';
import { isPinch } from './leaflet-private';
import { latitudeOf, longitudeOf, mercatorX, mercatorY } from './mercator';
import { type Finger, pressNearest } from './press-nearest';

/** Further than this from its own origin the view never gets: then everything is placed anew. */
const REACH_PX = 600;

export interface Shown {
  draw(): void;
}

/**
 * The panes that hold whatever lies on a map, and where a place on earth is in them.
 *
 * They move with Leaflet's map pane, so panning places nothing anew. Their origin is their own:
 * Leaflet keeps its origin through any number of small moves, and a followed vehicle would end up
 * thousands of pixels from it, where overlays hide themselves.
 */
export class Stage {
  readonly element: HTMLElement;
  private readonly drawing = svgElement('g');
  readonly overlayMouseTarget: HTMLElement;
  readonly handles: HTMLElement;
  readonly floatPane: HTMLElement;
  readonly finger: Finger;

  readonly numbers = new Numbers();

  /** False until the map has an area: nothing has a place before. */
  ready = false;
  /** Width of the world in pixels. */
  scale = 256;
  /** The origin, in pixels of that world. */
  left = 0;
  top = 0;
  /** The middle of the view when things were last placed. */
  middle = 0;
  /** The part of the panes worth drawing: all that can come into view before the next placing. */
  visible = L.bounds([0, 0], [0, 0]);

  private readonly overlays = new Set<Shown>();
  private readonly shapes = new Set<Shown>();
  /** The origin in Leaflet's own layer. */
  private offset = L.point(0, 0);
  private zooming = false;
  private shapesAt = { scale: 0, left: 0, top: 0 };

  constructor(private readonly leaflet: L.Map) {
    this.element = add(leaflet.getPane('mapPane')!, 'div', 'map-stage');
    const svg = svgElement('svg');
    svg.append(this.drawing);
    svg.role = 'none';
    this.element.append(svg);
    this.overlayMouseTarget = add(this.element, 'div', 'map-pane');
    this.handles = add(this.element, 'div', 'map-pane');
    this.floatPane = add(this.element, 'div', 'map-pane');
    this.finger = pressNearest(leaflet.getContainer());
    // Two taps are for the map.
    leaflet.on('dblclick', () => delete this.finger.holds);
    leaflet.on('zoomanim', ({ center, zoom }) => {
      this.zooming = true;
      // Where Leaflet's origin will be, so that the panes glide there as the tiles do.
      const half = leaflet.getSize().divideBy(2);
      this.place(leaflet.project(center, zoom).subtract(half).add(this.panned()).round(), zoom);
    });
    leaflet.on('zoom', (event) => {
      this.zooming ||= isPinch(event);
      this.follow();
    });
    leaflet.on('move viewreset', () => this.follow());
    leaflet.on('moveend', () => {
      this.zooming = false;
      this.follow();
    });
  }

  addOverlay(overlay: Shown): void {
    this.overlays.add(overlay);
    if (this.ready) guarded(() => overlay.draw());
  }

  removeOverlay(overlay: Shown): void {
    this.overlays.delete(overlay);
  }

  /** Above the shapes whose `data-z` is not higher than its own. */
  addShape(shape: Shown, element: SVGGElement): void {
    const above = [...this.drawing.children].find((other) => level(other) > level(element));
    this.drawing.insertBefore(element, above ?? null);
    this.shapes.add(shape);
    if (this.ready) shape.draw();
  }

  removeShape(shape: Shown, element: SVGGElement): void {
    element.remove();
    this.shapes.delete(shape);
  }

  toPx(pos: Point): Px {
    const x = mercatorX(pos.lng()) * this.scale - this.left;
    return {
      x: x - this.worldAt(x) * this.scale,
      y: mercatorY(pos.lat()) * this.scale - this.top,
    };
  }

  /** Worlds lie side by side: how many of them there are from the one in view to the one at x. */
  worldAt(x: number): number {
    return Math.round((x - this.middle) / this.scale);
  }

  toLatLng({ x, y }: Px): LatLng {
    const lng = longitudeOf((x + this.left) / this.scale);
    return new LatLng(latitudeOf((y + this.top) / this.scale), wrapped(lng));
  }

  /** From a point of the map's element to one of the panes. */
  fromContainer({ x, y }: Px): Px {
    const panned = this.panned();
    return { x: x - panned.x - this.offset.x, y: y - panned.y - this.offset.y };
  }

  fromEvent(event: MouseEvent): Px {
    return this.fromContainer(this.leaflet.mouseEventToContainerPoint(event));
  }

  /** The map has got an area, or another one. */
  resized(): void {
    this.ready = true;
    this.shapesAt.scale = 0;
    this.follow();
  }

  private panned(): L.Point {
    return L.DomUtil.getPosition(this.leaflet.getPane('mapPane')!) ?? L.point(0, 0);
  }

  private follow(): void {
    if (!this.ready) return;
    const half = this.leaflet.getSize().divideBy(2);
    const middle = half.subtract(this.panned());
    const away = middle.subtract(this.offset);
    // Far out the next world comes into view earlier.
    const reach = Math.min(REACH_PX, Math.max(50, this.scale / 2 - half.x));
    if (!this.zooming && Math.max(Math.abs(away.x), Math.abs(away.y)) > reach) {
      this.offset = middle.round();
      L.DomUtil.setPosition(this.element, this.offset);
    }
    this.place(this.leaflet.getPixelOrigin(), this.leaflet.getZoom());
  }

  private place(leafletOrigin: L.Point, zoom: number): void {
    const { x: left, y: top } = leafletOrigin.add(this.offset);
    const scale = 256 * 2 ** zoom;
    if (left !== this.left || top !== this.top || scale !== this.scale) {
      const middle = this.leaflet.getSize().x / 2 - this.panned().x - this.offset.x;
      Object.assign(this, { left, top, scale, middle });
      for (const overlay of this.overlays) guarded(() => overlay.draw());
    }
    const at = this.shapesAt;
    if (left === at.left && top === at.top && scale === at.scale) return;
    if (this.zooming && at.scale) this.stretchShapes();
    else this.drawShapes();
  }

  /** While the zoom moves the drawn shapes are scaled; at its end they are drawn anew. */
  private stretchShapes(): void {
    const at = this.shapesAt;
    const factor = this.scale / at.scale;
    const [x, y] = [at.left * factor - this.left, at.top * factor - this.top];
    this.drawing.style.transform = `translate(${x}px, ${y}px) scale(${factor})`;
  }

  private drawShapes(): void {
    this.drawing.style.transform = '';
    this.shapesAt = { scale: this.scale, left: this.left, top: this.top };
    const reach = this.leaflet
      .getSize()
      .divideBy(2)
      .add([REACH_PX + 50, REACH_PX + 50]);
    this.visible = L.bounds(reach.multiplyBy(-1), reach);
    for (const shape of this.shapes) shape.draw();
  }
}

const level = (shape: Element) => Number((shape as SVGGElement).dataset['z'] ?? 0);

const wrapped = (lng: number) => lng - Math.round(lng / 360) * 360;

/** Numbers the shapes of a map, each kind for itself. */
class Numbers {
  private readonly taken = new Map<string, Set<number>>();

  take(kind: string): number {
    const taken = this.taken.get(kind) ?? new Set();
    const number = Math.max(0, ...taken) + 1;
    this.taken.set(kind, taken.add(number));
    return number;
  }

  give(kind: string, number: number): void {
    this.taken.get(kind)?.delete(number);
  }
}
