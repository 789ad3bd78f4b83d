import type { LatLng, Px } from '../types';
import { MapOverlay } from './map-overlay';

/** Base of what is a single element on a place of the map, above all else. */
export abstract class PlacedElement extends MapOverlay {
  constructor(protected readonly element: HTMLElement) {
    super();
  }

  override onAdd(): void {
    this.getPanes().floatPane.append(this.element);
  }

  override onRemove(): void {
    this.element.remove();
  }

  /** Returns where that is in its pane, once the map is ready. It reads nothing from the page. */
  protected place(at: LatLng, away: Px = { x: 0, y: 0 }): Px | undefined {
    const point = this.getProjection()?.fromLatLngToDivPixel(at);
    if (!point) return undefined;
    const { style, dataset } = this.element;
    style.left = `${point.x + away.x}px`;
    style.top = `${point.y + away.y}px`;
    dataset['at'] = `${at.lat()},${at.lng()}`;
    return point;
  }
}
