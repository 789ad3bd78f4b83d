import type { Shape, ShapeOptions } from '../../types';
import { svgElement } from '../dom';
import type { PlainPos } from '../geo';
import { Drawn } from './drawn';
import { areaPath, pixelLine, worldLine } from './outline';

/** A filled shape. How it is dragged and edited stands in `editing.ts`. */
export abstract class EmbeddedShape extends Drawn implements Shape {
  abstract readonly kind: 'Circle' | 'Polygon' | 'Rectangle';

  protected readonly area = svgElement('path');
  private visible = true;
  private world?: Float64Array;

  constructor(protected readonly options: ShapeOptions) {
    super();
    this.element.append(this.area);
    this.element.dataset['z'] = String(options.zIndex ?? 0);
    const look = {
      fill: options.fillColor ?? '#000000',
      'fill-opacity': options.fillOpacity ?? 0.35,
      stroke: options.strokeColor ?? '#000000',
      'stroke-opacity': options.strokeOpacity ?? 1,
      'stroke-width': options.strokeWeight ?? 3,
    };
    for (const [name, value] of Object.entries(look)) this.area.setAttribute(name, String(value));
    this.area.addEventListener('click', (event) => {
      if (!this.takesClicks) return;
      event.stopPropagation();
      this.fire('click');
    });
  }

  setVisible(on: boolean): void {
    this.visible = on;
    this.element.style.display = on ? '' : 'none';
    this.redraw();
  }

  getVisible(): boolean {
    return this.visible;
  }

  setEditable(on: boolean): void {
    this.options.editable = on;
    this.redraw();
  }

  draw(): void {
    const stage = this.map!.stage;
    this.world ??= worldLine(this.outline());
    const points = this.world.length ? pixelLine(this.world, stage) : [];
    this.area.setAttribute('d', areaPath(points, stage.visible));
  }

  /** The corners of the area drawn, as many as its present size on the map needs. */
  protected abstract outline(): readonly PlainPos[];

  protected reshaped(): void {
    this.world = undefined;
    this.redraw();
  }

  /** Called at the end of the constructors: before, the shape isn't complete. */
  protected finish(): void {
    this.area.dataset['shape'] = this.kind.toLowerCase();
    this.setMap(this.options.map ?? null);
  }

  protected override listenersChanged(): void {
    this.area.classList.toggle('map-clickable', this.takesClicks);
  }

  private get takesClicks(): boolean {
    return this.options.clickable ?? this.hasListener('click');
  }
}
