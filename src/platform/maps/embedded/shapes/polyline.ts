/*
 * Draws a line along great circles, with arrowheads if an icon is given. The points go from the
 * path through `greatCircle` and `worldLine` into `world`, which doesn't depend on the view and is
 * kept between drawings. Each `draw()` turns it into pixels of the stage and cuts it to the
 * visible part.
 */
import type { LineOptions, Polyline } from '../../types';
import { svgElement } from '../dom';
import { greatCircle } from '../geo';
import { Path } from '../path';
import { Drawn } from './drawn';
import { arrowHeads, linePath, pixelLine, worldLine } from './outline';

/** Arrowheads. The numbers are the configured platform's own. */
export const SymbolPath = { FORWARD_CLOSED_ARROW: 1, FORWARD_OPEN_ARROW: 2 };

export class EmbeddedPolyline extends Drawn implements Polyline {
  private readonly line = svgElement('path');
  private readonly arrows = svgElement('path');
  private readonly path: Path;
  /** The line on the mercator square, until its points change. */
  private world?: Float64Array;

  constructor(private readonly options: LineOptions) {
    super();
    // `draw()` computes `world` only where it is missing, so a redraw without clearing it first
    // would show the old points.
    this.path = new Path(options.path, () => {
      this.world = undefined;
      this.redraw();
    });
    this.element.append(this.line, this.arrows);
    this.line.dataset['shape'] = 'polyline';
    for (const part of [this.line, this.arrows]) {
      part.setAttribute('fill', 'none');
      part.setAttribute('stroke', options.strokeColor);
      part.setAttribute('stroke-width', String(options.strokeWeight));
    }
    this.element.setAttribute('opacity', String(options.strokeOpacity));
    // Open arrowheads keep the fill `none` and remain two strokes.
    if (this.closedArrows) this.arrows.setAttribute('fill', options.strokeColor);
    this.setMap(options.map ?? null);
  }

  getPath(): Path {
    return this.path;
  }

  draw(): void {
    const stage = this.map!.stage;
    this.world ??= worldLine(greatCircle(this.path.all()));
    // A line of a single point is no line.
    const points = this.world.length > 2 ? pixelLine(this.world, stage) : [];
    this.line.setAttribute('d', linePath(points, stage.visible));
    const symbol = this.options.icons?.[0];
    if (!symbol) return;
    // In pixels: a repeat of `5px` is raised to 10, which also keeps the steps along the line
    // above zero. A stroke weight of 4 gives heads 14 long.
    const { path, count } = arrowHeads(points, {
      repeat: Math.max(10, parseFloat(symbol.repeat)),
      size: 2 + 3 * this.options.strokeWeight,
      closed: this.closedArrows,
      visible: stage.visible,
    });
    this.arrows.setAttribute('d', path);
    this.line.dataset['arrows'] = String(count);
  }

  private get closedArrows(): boolean {
    return this.options.icons?.[0]?.icon.path === SymbolPath.FORWARD_CLOSED_ARROW;
  }
}
