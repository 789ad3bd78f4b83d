import { mercatorX, mercatorY } from './embedded/mercator';

/**
 * Where a place lies on the page, for browser tests. `view` is the map's `data-view`, `box` its
 * element's box.
 */
export function pagePoint(
  view: string,
  box: { x: number; y: number; width: number; height: number },
  place: { lat: number; lng: number },
): { x: number; y: number } {
  const [lat, lng, zoom] = view.split(',').map(Number);
  const worldPx = 256 * 2 ** zoom;
  return {
    x: box.x + box.width / 2 + (mercatorX(place.lng) - mercatorX(lng)) * worldPx,
    y: box.y + box.height / 2 + (mercatorY(place.lat) - mercatorY(lat)) * worldPx,
  };
}
