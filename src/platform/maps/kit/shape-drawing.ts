import { maps } from '..';
import { Events } from '../embedded/events';
import type { Circle, GeoMap, On, Polygon, Rectangle, ShapeOptions } from '../types';
import { DrawingSheet } from './drawing-sheet';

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
  polygon: 'Click each corner, then the first one again',
  rectangle: 'Press on a corner and drag across',
};
const PICTURES: Record<ShapeKind | 'pan', string> = {
  pan: 'M2.5 8h11M8 2.5v11M4.5 6l-2 2 2 2M11.500 6l2 2-2 2M6 4.500l2-2 2 2M6 11.500l2 2 2-2',
  circle: 'M8 2.500a5.500 5.500 0 1 1 0 11a5.500 5.500 0 1 1 0-11',
  polygon: 'M8 2l5.500 4.200-2.100 7.300H4.600L2.500 6.200z',
  rectangle: 'M2.500 4h11v8h-11z',
};

/** Tools for drawing on a map. Event: `complete` with a `DrawnShape`. */
export class ShapeDrawing extends Events {
  private readonly tools = document.createElement('div');
  private readonly hint = document.createElement('p');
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
      const button = toolButton(kind ? `Draw ${kind}` : 'Pan', PICTURES[kind ?? 'pan']);
      button.addEventListener('click', ({ detail }) => {
        this.setMode(kind);
        // Chosen by key: the arrow keys then move the map, and Enter sets points.
        if (kind && detail === 0) focusMap(this.map);
      });
      this.buttons.set(kind, button);
      row.append(button);
    }
    this.sheet.ended = () => this.setMode(null);
    this.setMode(null);
  }

  setMap(map: On): void {
    if (map === this.map) return;
    this.map = map;
    this.tools.remove();
    map?.controls[this.options.position].push(this.tools);
    this.setMode(this.mode);
  }

  /** Null: the map can be moved again. */
  setMode(mode: ShapeKind | null): void {
    this.mode = mode;
    for (const [kind, button] of this.buttons) button.ariaPressed = String(kind === mode);
    this.hint.textContent = mode ? HINTS[mode] : '';
    const { map } = this;
    if (!map || !mode) {
      this.sheet.setMap(null);
      return;
    }
    const looks = { ...this.options.shape, ...(mode === 'circle' ? this.options.circle : {}) };
    this.sheet.start(map, mode, looks, (points, radius) =>
      this.fire('complete', shapeOf(mode, map, looks, points, radius)),
    );
  }
}
