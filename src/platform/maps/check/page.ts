import type { MapsSettings } from '../../../environments/environment.types';
import * as layer from '..';
import * as kit from '../kit';

/**
 * The page `#/maps-check` of every build: opens a map on the deployment's own maps platform.
 * Browser tests build maps of their own here, through `window.mapsLayer`.
 */
export async function showMapsCheck(settings: MapsSettings): Promise<void> {
  await layer.loadMaps(settings);
  document.body.innerHTML = '<main id="map" style="height: 100vh"></main>';
  Object.assign(window, { mapsLayer: { ...layer, ...kit } });
}
