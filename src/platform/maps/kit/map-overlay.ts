import { maps } from '../platform';
import type { LatLng, On, OverlayView } from '../types';

/**
 * Base of our own things on a map. `onAdd` puts elements into a pane, `draw` places them, `onRemove`
 * takes them out. The platform's overlay behind it is made when it first goes on a map: before, the
 * platform may not be loaded.
 */
export class MapOverlay {
  private view?: OverlayView;
  private map: On = null;

  onAdd(): void {
    // For those who extend it.
  }
  draw(): void {
    // For those who extend it.
  }
  onRemove(): void {
    // For those who extend it.
  }

  getMap(): On {
    return this.map;
  }

  setMap(map: On): void {
    this.map = map;
    if (!this.view && !map) return;
    this.view ??= this.makeView();
    this.view.setMap(map);
  }

  getPanes(): ReturnType<OverlayView['getPanes']> {
    return this.view!.getPanes();
  }

  getProjection(): ReturnType<OverlayView['getProjection']> {
    return this.view?.getProjection();
  }

  /** The element that takes the arrow keys: both platforms have one inside the map's. */
  protected get keyTarget(): HTMLElement | null {
    return this.getMap()!.getDiv().querySelector('[tabindex="0"]:not(button)');
  }

  /** The place below a point of the page. */
  protected under({ clientX, clientY }: { clientX: number; clientY: number }): LatLng {
    const { left, top } = this.getMap()!.getDiv().getBoundingClientRect();
    const point = { x: clientX - left, y: clientY - top };
    return this.getProjection()!.fromContainerPixelToLatLng(point);
  }

  private makeView(): OverlayView {
    const view = new (maps().OverlayView)();
    view.onAdd = () => this.onAdd();
    view.draw = () => this.draw();
    view.onRemove = () => this.onRemove();
    return view;
  }
}
