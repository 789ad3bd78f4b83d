import type L from 'leaflet';

// What Leaflet has but doesn't document: any update of it may change this.

/** Leaflet ignores a new view while its zoom still glides. */
export function finishZoom(leaflet: L.Map): void {
  (leaflet as unknown as { _onZoomTransitionEnd(): void })._onZoomTransitionEnd();
}

/** Two fingers zoom in steps, without the "zoomanim" of a zoom that glides. */
export const isPinch = (zoom: L.LeafletEvent) => !!(zoom as { pinch?: boolean }).pinch;
