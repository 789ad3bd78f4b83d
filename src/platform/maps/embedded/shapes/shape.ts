/*
 * Gives areas their look, clicks, keyboard use, dragging and edit handles, while subclasses supply
 * the corners and change them. `draw()` projects `outline()` once into `world` and from then on
 * only turns that into pixels, until `reshaped()` drops it. Whatever changes the name, the
 * visibility or how the shape can be used ends in `update()`, which brings the element and its
 * handles in line. Subclasses call `show()` once their own fields are set.
 */
import type { On, Px, Shape, ShapeOptions } from '../../types';
import { svgElement } from '../dom';
import { onDrag, type Drag } from '../drag';
import type { PlainPos } from '../geo';
import { latitudeOf, longitudeOf, mercatorX, mercatorY } from '../mercator';
import { isPartOf } from '../press-nearest';
import { Drawn } from './drawn';
import { Handles, type Handle } from './handles';
import { areaPath, pixelLine, worldLine } from './outline';

/** Moves a point as its picture on the map is moved. */
export type Shift = (point: PlainPos) => PlainPos;

/** A filled shape that can be clicked, dragged and edited. */
export abstract class EmbeddedShape extends Drawn implements Shape {
  /**
   * A subclass sets this only after `super()` has returned, so the constructor here can't read it
   * yet.
   */
  abstract readonly kind: 'Circle' | 'Polygon' | 'Rectangle';

  private readonly area = svgElement('path');
  private readonly options: ShapeOptions;
  private visible = true;
  private world?: Float64Array;
  private number = 0;
  private handleButtons?: Handles;

  constructor(options: ShapeOptions) {
    super();
    // A copy, since `setEditable` writes into it and the caller's object should stay as it was.
    this.options = { ...options };
    this.element.dataset['z'] = String(options.zIndex ?? 0);
    this.element.append(this.area);
    const look = {
      fill: options.fillColor ?? '#000000',
      'fill-opacity': options.fillOpacity ?? 0.35,
      stroke: options.strokeColor ?? '#000000',
      'stroke-opacity': options.strokeOpacity ?? 1,
      'stroke-width': options.strokeWeight ?? 3,
    };
    for (const [name, value] of Object.entries(look)) this.area.setAttribute(name, String(value));
    this.area.addEventListener('click', (event) => {
      // Without a taker the click isn't stopped and goes on to the elements around the shape.
      if (!this.takesClicks) return;
      event.stopPropagation();
      this.fire('click');
    });
    this.area.addEventListener('keydown', (event) => {
      if (event.key !== 'Enter' && event.key !== ' ') return;
      // Otherwise the space bar would scroll the page as well.
      event.preventDefault();
      this.fire('click');
    });
    isPartOf(this, this.area);
    onDrag(
      this.area,
      () => this.map!.stage,
      (from) => (this.options.draggable ? this.drag(from) : undefined),
    );
  }

  override setMap(on: On): void {
    if (on === this.map) return;
    // Has to come before `super.setMap`, while `map` is still the one that gave the number. A
    // number is one more than the highest in use: if 1 and 3 are taken, the next is 4.
    this.map?.stage.numbers.give(this.kind, this.number);
    super.setMap(on);
    if (this.map) {
      this.number = this.map.stage.numbers.take(this.kind);
      if (this.options.isDrawn) this.map.stage.finger.holds = this;
    }
    this.update();
  }

  setVisible(on: boolean): void {
    this.visible = on;
    this.update();
  }

  getVisible(): boolean {
    return this.visible;
  }

  setEditable(on: boolean): void {
    this.options.editable = on;
    this.update();
  }

  draw(): void {
    const { stage } = this.map!;
    this.world ??= worldLine(this.outline());
    const points = this.world.length ? pixelLine(this.world, stage) : [];
    const path = areaPath(points, stage.visible);
    this.area.setAttribute('d', path);
    // Far from the view there is nothing to focus.
    this.area.style.display = path ? '' : 'none';
  }

  /** The corners of the area drawn. */
  protected abstract outline(): readonly PlainPos[];
  protected abstract handles(): Handle[];
  /** The user drags the whole shape. */
  protected abstract shift(move: Shift): void;
  /** And has let go of it. */
  protected abstract shifted(): void;

  protected reshaped(): void {
    // Whoever changes the corners has to come through here, or `draw()` goes on using the old
    // projection.
    this.world = undefined;
    this.redraw();
    this.handleButtons?.draw();
  }

  /** For the end of the constructors: before, the shape isn't complete. */
  protected show(): void {
    this.area.dataset['shape'] = this.kind.toLowerCase();
    this.setMap(this.options.map ?? null);
  }

  protected override listenersChanged(): void {
    this.update();
  }

  /**
   * An explicit `clickable` decides, even when it is false. Only without one does a click listener
   * make the shape clickable, which is why `listenersChanged` updates it.
   */
  private get takesClicks(): boolean {
    return this.options.clickable ?? this.hasListener('click');
  }

  private update(): void {
    const name = `${this.kind} ${this.number}`;
    this.element.style.display = this.visible ? '' : 'none';
    this.area.classList.toggle('map-clickable', this.takesClicks);
    this.area.classList.toggle('map-draggable', !!this.options.draggable);
    if (this.takesClicks) {
      this.area.setAttribute('role', 'button');
      this.area.setAttribute('aria-label', name);
      this.area.tabIndex = 0;
    }
    // The handles are built with the map and the name of that moment, so they are replaced, not
    // adapted. Without the removal the old ones would stay beside the new.
    this.handleButtons?.remove();
    this.handleButtons = undefined;
    if (this.map && this.visible && this.options.editable) {
      this.handleButtons = new Handles(this.map.stage, name, this, () => this.handles());
    }
  }

  /** Until the user lets go only the picture moves: a corridor has hundreds of corners. */
  private drag(from: Px): Drag {
    const { stage } = this.map!;
    // From pixels of the panes to the mercator square, with the origin and scale of the moment, so
    // a new origin during the drag does no harm. With scale 1024 and left 512, x = 256 gives 0.75.
    const world = ({ x, y }: Px) => [(x + stage.left) / stage.scale, (y + stage.top) / stage.scale];
    const [startX, startY] = world(from);
    let [dx, dy] = [0, 0];
    return {
      move: (to) => {
        const [x, y] = world(to);
        [dx, dy] = [x - startX, y - startY];
        this.slide(`translate(${dx * stage.scale}px, ${dy * stage.scale}px)`);
      },
      end: () => {
        // The corners are about to take up the move themselves; with the transform left on, the
        // shape would be moved twice.
        this.slide('');
        // Adding the same distance on the mercator square to each point keeps the picture's form,
        // though the latitudes change by unequal amounts.
        this.shift(({ lat, lng }) => ({
          lat: latitudeOf(mercatorY(lat) + dy),
          lng: longitudeOf(mercatorX(lng) + dx),
        }));
        this.shifted();
        this.fire('dragend');
      },
      // No corner has been changed yet, so taking off the transform undoes it all.
      back: () => this.slide(''),
    };
  }

  /**
   * The handles aren't inside `element`, so they have to be moved along with it.
   */
  private slide(transform: string): void {
    this.element.style.transform = transform;
    this.handleButtons?.slide(transform);
  }
}
