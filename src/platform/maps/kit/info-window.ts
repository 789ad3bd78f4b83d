/*
 * Shows the given content in a bubble that `open` ties to a marker and `close` takes off the map;
 * clicks inside it go no further up the page.
 */
import { keepFromMap } from '../embedded/dom';
import type { On } from '../types';
import type { Marker } from './marker';
import { PlacedElement } from './placed-element';

/** A bubble above a marker. Text is shown as text. */
export class InfoWindow extends PlacedElement {
  private marker?: Marker;

  constructor({ content }: { content: string | Node }) {
    super(document.createElement('div'));
    this.element.className = 'map-info';
    const close = document.createElement('button');
    close.type = 'button';
    close.className = 'map-info-close';
    close.textContent = '×';
    close.ariaLabel = 'Close';
    close.addEventListener('click', () => this.close());
    this.element.append(content, close);
    this.element.addEventListener('click', (event) => event.stopPropagation());
    keepFromMap(this.element);
  }

  /** Without a map it shows nothing. */
  open(map: On | undefined, marker: Marker): void {
    // Set before the map, since going on a map can lead to `draw`, which reads it.
    this.marker = marker;
    this.setMap(map ?? null);
    // Moves an already open bubble to the new marker at once.
    this.draw();
  }

  close(): void {
    this.setMap(null);
  }

  override draw(): void {
    const position = this.marker?.getPosition();
    if (position) this.place(position, this.marker!.anchorPoint);
  }
}
