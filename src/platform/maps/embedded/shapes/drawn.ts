/*
 * Keeps one SVG group for a line or shape and hands it to the stage of the map it is put on,
 * taking it off the previous one first.
 */
import type { On } from '../../types';
import { svgElement } from '../dom';
import { Events } from '../events';
import type { EmbeddedMap } from '../map';

/** What is drawn in the map's SVG: lines and shapes. */
export abstract class Drawn extends Events {
  protected readonly element = svgElement('g');
  protected map: EmbeddedMap | null = null;

  setMap(on: On): void {
    const map = on as EmbeddedMap | null;
    if (map === this.map) return;
    if (this.map) {
      this.map.stage.removeShape(this, this.element);
      this.map = null;
    }
    if (!map) return;
    this.map = map;
    map.stage.addShape(this, this.element);
  }

  abstract draw(): void;

  /**
   * Without a ready stage nothing is drawn.
   */
  protected redraw(): void {
    if (this.map?.stage.ready) this.draw();
  }
}
