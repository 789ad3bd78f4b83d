/*
 * Lays an element over the map, collects the points of a circle, rectangle or polygon from pointer
 * or keyboard, and sketches the shape until it goes to the callback given to `start`. Circles and
 * rectangles take one drag or two presses of Enter, polygons a click or Enter for each corner. All
 * of these end in `finish`, which empties the sheet before it reports. Points are kept as places
 * on the map and become pixels in `sketch`, so `draw` has to sketch again after it has moved the
 * sheet.
 */
import { svgElement } from '../embedded/dom';
import { followPointer } from '../embedded/drag';
import { distanceM } from '../embedded/geo';
import type { GeoMap, LatLng, Px, ShapeOptions } from '../types';
import { MapOverlay } from './map-overlay';
import { onTap } from './tap';
import type { ShapeKind } from './shape-drawing';

/** Nearer than this to the first corner a click closes the polygon. */
const CLOSE_PX = 14;
/** A finger hides what it aims at. */
const FINGER_CLOSE_PX = 24;
/**
 * A circle or rectangle whose two points lie this near or nearer is dropped, as after a mere
 * click.
 */
const SMALLEST_PX = 6;

/** Points as each kind has them: centre and edge, two opposite corners, or all corners. */
type Done = (points: LatLng[]) => void;

/** A clear sheet over the map that takes the points of a new shape and shows it as it grows. */
export class DrawingSheet extends MapOverlay {
  /** Called when the user gives up drawing. */
  ended: () => void = () => undefined;

  private readonly element = document.createElement('div');
  /** Marks the map's centre, where the Enter key sets points. */
  private readonly aim = document.createElement('div');
  private readonly drawing = svgElement('svg');
  private readonly outline = svgElement('path');
  private readonly corners = svgElement('path');
  private kind: ShapeKind = 'polygon';
  /**
   * The corners set so far, or the first point of a circle or rectangle.
   */
  private points: LatLng[] = [];
  /**
   * The loose end of the sketch: the place under the pointer or, when aiming by keyboard, the
   * map's centre.
   */
  private pointer?: LatLng;
  private done: Done = () => undefined;
  private closePx = CLOSE_PX;
  private listening = new AbortController();

  constructor() {
    super();
    this.element.className = 'map-sheet';
    this.aim.className = 'map-aim';
    this.outline.classList.add('map-sheet-outline');
    this.corners.classList.add('map-sheet-corners');
    this.drawing.append(this.outline, this.corners);
    this.element.append(this.drawing);
    this.element.addEventListener('pointerdown', (event) => this.press(event));
    for (const name of ['mousedown', 'touchstart'] as const) {
      // A polygon's corners are clicked: there a drag still moves the map. So do two fingers always.
      const keep = (event: MouseEvent | TouchEvent) => {
        const isMeantForMap = 'touches' in event && event.touches.length > 1;
        if (this.kind !== 'polygon' && !isMeantForMap) event.stopPropagation();
      };
      this.element.addEventListener(name, keep, { passive: true });
    }
    this.element.addEventListener('pointermove', (event) => {
      // With the aim gone, `draw` no longer moves the loose end to the map's centre.
      this.aim.remove();
      this.pointer = this.under(event);
      this.sketch();
    });
    onTap(this.element, (event) => {
      if (this.kind === 'polygon') this.addCorner(this.under(event));
    });
  }

  start(map: GeoMap, kind: ShapeKind, looks: ShapeOptions, done: Done): void {
    this.kind = kind;
    this.done = done;
    // Needs no projection yet: without points `sketch` converts nothing.
    this.clear();
    this.outline.setAttribute('fill', looks.fillColor ?? '#000000');
    this.outline.setAttribute('fill-opacity', String((looks.fillOpacity ?? 0.35) * 0.7));
    this.setMap(map);
    this.draw();
  }

  /** The user draws by keyboard. */
  takeAim(): void {
    this.keyTarget?.append(this.aim);
    this.keyTarget?.focus();
  }

  override onAdd(): void {
    this.getPanes().floatPane.append(this.element);
    // An aborted controller can't be used again, so each stay on a map gets its own.
    this.listening = new AbortController();
    const { signal } = this.listening;
    const map = this.getMap()!;
    map.getDiv().addEventListener('keydown', (event) => this.key(event), { signal });
    const idle = map.addListener('idle', () => this.draw());
    signal.addEventListener('abort', () => idle.remove());
  }

  override onRemove(): void {
    this.listening.abort();
    this.element.remove();
    this.aim.remove();
    this.clear();
  }

  /** Reaches a map's width beyond each side, so that a moved map stays covered. */
  override draw(): void {
    const projection = this.getProjection();
    if (!projection) return;
    const { width, height } = this.getMap()!.getDiv().getBoundingClientRect();
    const middle = projection.fromLatLngToDivPixel(
      projection.fromContainerPixelToLatLng({ x: width / 2, y: height / 2 }),
    );
    // With a map 800 wide and its middle at 100, the view runs from -300 to 500 and the sheet from
    // -1100 to 1300.
    Object.assign(this.element.style, {
      left: `${middle.x - 1.5 * width}px`,
      top: `${middle.y - 1.5 * height}px`,
      width: `${3 * width}px`,
      height: `${3 * height}px`,
    });
    if (this.aim.isConnected) this.pointer = this.getMap()!.getCenter();
    this.sketch();
  }

  private press(event: PointerEvent): void {
    // Set before polygons leave this method, because the tap that follows measures with it in
    // `addCorner`.
    this.closePx = event.pointerType === 'touch' ? FINGER_CLOSE_PX : CLOSE_PX;
    if (this.kind === 'polygon' || event.button) return;
    event.stopPropagation();
    this.points = [this.under(event)];
    followPointer(
      this.element,
      event,
      (at) => {
        this.pointer = this.under(at);
        this.sketch();
      },
      (at) => {
        if (at) this.finish([...this.points, this.under(at)]);
        else this.clear();
      },
    );
  }

  private addCorner(at: LatLng): void {
    const [first] = this.points;
    const last = this.points[this.points.length - 1];
    // From three corners on, a click near the first or on the last one closes the polygon. With
    // fewer, a repeated click on the last corner adds nothing, so a double click doesn't set two
    // corners in one place.
    if (
      this.points.length > 2 &&
      (this.isNear(at, first, this.closePx) || this.isNear(at, last, 4))
    ) {
      this.finish(this.points);
    } else if (!last || !this.isNear(at, last, 4)) {
      this.points.push(at);
      this.sketch();
    }
  }

  /**
   * Escape first drops the points and, when there are none, gives up drawing. Enter sets a point
   * at the map's centre, unless the focus is on a button.
   */
  private key(event: KeyboardEvent): void {
    if (event.key === 'Escape') {
      if (this.points.length) this.clear();
      else this.ended();
    } else if (
      event.key === 'Enter' &&
      !(event.target as Element).closest('button, [role=button]')
    ) {
      const map = this.getMap()!;
      const at = map.getCenter();
      // It may still glide from an arrow key; the aim stays on the point.
      map.setCenter(at);
      // Comes before `finish`, whose callback may take the sheet off the map: finding the key
      // target needs the map.
      this.takeAim();
      if (this.kind === 'polygon') this.addCorner(at);
      else if (this.points.length) this.finish([...this.points, at]);
      else this.points = [at];
      this.sketch();
    }
  }

  private finish(points: LatLng[]): void {
    const tooSmall = this.kind !== 'polygon' && this.isNear(points[0], points[1], SMALLEST_PX);
    // Puts a new array in place of the old one, so `points` stays whole even when it is the
    // sheet's own list. Clearing after the callback could wipe a drawing begun there.
    this.clear();
    if (!tooSmall) this.done(points);
  }

  private clear(): void {
    this.points = [];
    this.pointer = undefined;
    this.sketch();
  }

  private sketch(): void {
    const points = this.points.map((at) => this.toSheet(at));
    // The loose end belongs to the outline but gets no corner mark, and it shows once a first
    // point is set.
    const end = this.pointer && points.length ? [this.toSheet(this.pointer)] : [];
    this.outline.setAttribute('d', outlineOf(this.kind, [...points, ...end]));
    this.corners.setAttribute('d', points.map(({ x, y }) => ring(x, y, 5)).join(''));
  }

  private toSheet(at: LatLng): Px {
    // The projection counts from the pane's origin, the paths from the sheet's own corner, which
    // `draw` moves.
    const { x, y } = this.getProjection()!.fromLatLngToDivPixel(at);
    return { x: x - this.element.offsetLeft, y: y - this.element.offsetTop };
  }

  /**
   * Measured in pixels at the current zoom, so the same limit suits near and far views.
   */
  private isNear(a: LatLng, b: LatLng, px: number): boolean {
    const [from, to] = [this.toSheet(a), this.toSheet(b)];
    return Math.hypot(from.x - to.x, from.y - to.y) <= px;
  }
}

function outlineOf(kind: ShapeKind, points: Px[]): string {
  const [a, b] = points;
  if (!b) return '';
  if (kind === 'circle') return ring(a.x, a.y, Math.hypot(b.x - a.x, b.y - a.y));
  // The corners may come in any order: from 50, 60 to 10, 20 it goes across to 10, up to 20 and
  // back to 50.
  if (kind === 'rectangle') return `M${a.x} ${a.y}H${b.x}V${b.y}H${a.x}Z`;
  return `M${points.map(({ x, y }) => `${x} ${y}`).join('L')}Z`;
}

/**
 * Two half circles, as an arc that ends where it starts draws nothing. Around 10, 10 with radius 5
 * it starts at 5, 10, goes 10 to the right and returns.
 */
const ring = (x: number, y: number, radius: number) =>
  `M${x - radius} ${y}a${radius} ${radius} 0 1 0 ${2 * radius} 0a${radius} ${radius} 0 1 0 ${-2 * radius} 0Z`;

/** How far the circle reaches whose centre and edge were drawn. */
export const radiusM = ([center, edge]: LatLng[]) =>
  distanceM({ lat: center.lat(), lng: center.lng() }, { lat: edge.lat(), lng: edge.lng() });
