/*
 * Shows a row of tool buttons with a hint below and turns the points marked on a `DrawingSheet`
 * into a shape on the map. A button sets the mode, which starts the sheet; the points it hands
 * back go through `shapeOf` and out with the `complete` event. When the sheet calls `ended`, the
 * mode falls back to null, which is panning. `setMap` and `setMode` may come in either order, as
 * drawing starts once there are both a map and a mode.
 */
import { maps } from '../platform';
import { Events } from '../embedded/events';
import { icon, type LINES } from '../embedded/icons';
import type { Circle, LatLng, On, Polygon, Rectangle, ShapeOptions } from '../types';
import { DrawingSheet, radiusM } from './drawing-sheet';

export type ShapeKind = 'circle' | 'polygon' | 'rectangle';

export type DrawnShape =
  | { type: 'circle'; overlay: Circle }
  | { type: 'polygon'; overlay: Polygon }
  | { type: 'rectangle'; overlay: Rectangle };

export interface ShapeDrawingOptions {
  /** One of `ControlPosition`. */
  position: number;
  modes: ShapeKind[];
  /** The looks of what is drawn. */
  shape: ShapeOptions;
  /** What differs for circles. */
  circle?: ShapeOptions;
}

const HINTS: Record<ShapeKind, string> = {
  circle: 'Press on the centre and drag outwards',
  polygon: 'Mark each corner, then the first one again',
  rectangle: 'Press on a corner and drag across',
};
const KEY_HINTS: Record<ShapeKind, string> = {
  circle: 'Arrow keys move the map. Enter sets the centre, then the edge',
  polygon: 'Arrow keys move the map. Enter sets a corner, twice the last one',
  rectangle: 'Arrow keys move the map. Enter sets a corner, then the opposite one',
};

/** Tools for drawing on a map. Event: `complete` with a `DrawnShape`. */
export class ShapeDrawing extends Events {
  private readonly tools = document.createElement('div');
  private readonly hint = document.createElement('p');
  /**
   * The null key is the Pan button.
   */
  private readonly buttons = new Map<ShapeKind | null, HTMLButtonElement>();
  private readonly sheet = new DrawingSheet();
  private map: On = null;
  private mode: ShapeKind | null = null;

  constructor(private readonly options: ShapeDrawingOptions) {
    super();
    const row = document.createElement('div');
    row.className = 'map-buttons map-tools';
    this.tools.role = 'group';
    this.tools.ariaLabel = 'Drawing tools';
    this.tools.className = 'map-drawing-tools';
    this.hint.className = 'map-hint';
    this.hint.role = 'status';
    this.tools.append(row, this.hint);
    for (const kind of [null, ...options.modes]) {
      const button = toolButton(kind ? `Draw ${kind}` : 'Pan', kind ?? 'pan');
      button.addEventListener('click', ({ detail }) => {
        this.setMode(kind);
        const isByKey = detail === 0;
        // Must follow `setMode`, which starts the sheet and writes the pointer's hint that
        // `drawByKey` then replaces.
        if (kind && isByKey) this.drawByKey(kind);
      });
      this.buttons.set(kind, button);
      row.append(button);
    }
    this.sheet.ended = () => this.setMode(null);
    // Marks Pan as pressed from the start.
    this.setMode(null);
  }

  setMap(map: On): void {
    // The same map again would push the tools a second time and restart a drawing under way.
    if (map === this.map) return;
    this.map = map;
    this.tools.remove();
    map?.controls[this.options.position].push(this.tools);
    // Starts the chosen mode on the new map, or takes the sheet off when there is no map.
    this.setMode(this.mode);
  }

  /** Null: the map can be moved again. */
  setMode(mode: ShapeKind | null): void {
    this.mode = mode;
    for (const [kind, button] of this.buttons) button.ariaPressed = String(kind === mode);
    this.hint.textContent = mode ? HINTS[mode] : '';
    const { map } = this;
    // Without a map the mode is still remembered and its button stays pressed, until `setMap`
    // starts it.
    if (!map || !mode) {
      this.sheet.setMap(null);
      return;
    }
    // Later spreads win, so for circles the `circle` options overrule those of `shape`.
    const looks = { ...this.options.shape, ...(mode === 'circle' ? this.options.circle : {}) };
    // The shape is made with `map` in its options, so it is already on the map when `complete`
    // fires.
    this.sheet.start(map, mode, looks, (points) =>
      this.fire('complete', shapeOf(mode, { ...looks, map, isDrawn: true }, points)),
    );
  }

  private drawByKey(kind: ShapeKind): void {
    this.hint.textContent = KEY_HINTS[kind];
    this.sheet.takeAim();
  }
}

function shapeOf(type: ShapeKind, looks: ShapeOptions, points: LatLng[]): DrawnShape {
  const { Circle, LatLngBounds, Polygon, Rectangle } = maps();
  switch (type) {
    case 'circle':
      return {
        type,
        overlay: new Circle({ ...looks, center: points[0], radius: radiusM(points) }),
      };
    case 'rectangle': {
      // The corners may come in any order. From (10, 5) and (8, 7), as latitude and longitude,
      // come south 8, north 10, west 5 and east 7.
      const box = new LatLngBounds();
      for (const corner of points) box.extend(corner);
      const [a, b] = [box.getSouthWest(), box.getNorthEast()];
      const bounds = { north: b.lat(), south: a.lat(), east: b.lng(), west: a.lng() };
      return { type, overlay: new Rectangle({ ...looks, bounds }) };
    }
    case 'polygon':
      return { type, overlay: new Polygon({ ...looks, paths: points }) };
  }
}

function toolButton(label: string, picture: keyof typeof LINES): HTMLButtonElement {
  const button = document.createElement('button');
  button.type = 'button';
  button.className = 'map-icon';
  button.ariaLabel = button.title = label;
  button.append(icon(picture));
  return button;
}
