import type { On, OverlayView, Px } from '../types';
import type { EmbeddedMap } from './map';
import type { LatLng } from './geo';

export class EmbeddedOverlayView implements OverlayView {
  private map: EmbeddedMap | null = null;

  onAdd(): void {
    // For those who extend it.
  }
  draw(): void {
    // For those who extend it.
  }
  onRemove(): void {
    // For those who extend it.
  }

  setMap(on: On): void {
    const map = on as EmbeddedMap | null;
    if (map === this.map) return;
    if (this.map) {
      this.map.stage.removeOverlay(this);
      this.map = null;
      this.onRemove();
    }
    if (!map) return;
    this.map = map;
    this.onAdd();
    map.stage.addOverlay(this);
  }

  getPanes(): { floatPane: HTMLElement; overlayMouseTarget: HTMLElement } {
    return this.map!.stage;
  }

  getProjection() {
    const stage = this.map?.stage;
    if (!stage?.ready) return undefined;
    return {
      // The view moves by whole pixels: what it follows would tremble between them.
      fromLatLngToDivPixel: (pos: LatLng): Px => {
        const { x, y } = stage.toPx(pos);
        return { x: Math.round(x), y: Math.round(y) };
      },
      fromContainerPixelToLatLng: (px: Px) => stage.toLatLng(stage.fromContainer(px)),
    };
  }
}
