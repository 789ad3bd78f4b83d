import { keepFromMap } from '../embedded/dom';
import type { On } from '../types';
import { MapOverlay } from './map-overlay';
import type { Marker } from './marker';

/** A bubble above a marker. Text is shown as text. */
export class InfoWindow extends MapOverlay {
  private readonly element = document.createElement('div');
  private marker?: Marker;

  constructor({ content }: { content: string | Node }) {
    super();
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
    this.marker = marker;
    this.setMap(map ?? null);
    this.draw();
  }

  close(): void {
    this.setMap(null);
  }

  override onAdd(): void {
    this.getPanes().floatPane.append(this.element);
  }

  override onRemove(): void {
    this.element.remove();
  }

  override draw(): void {
    const position = this.marker?.getPosition();
    const projection = this.getProjection();
    if (!position || !projection) return;
    const { x, y } = projection.fromLatLngToDivPixel(position);
    const { anchorPoint } = this.marker!;
    this.element.style.left = `${x + anchorPoint.x}px`;
    this.element.style.top = `${y + anchorPoint.y}px`;
  }
}
