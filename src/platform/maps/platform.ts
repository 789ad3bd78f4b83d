import type { MapsSettings } from '../../environments/environment.types';
import type { MapsPlatform } from './types';

let platform: MapsPlatform | undefined;
let loading: Promise<void> | undefined;

/**
 * Fetches the maps platform: the configured one where there is a key, else the embedded one. To be
 * awaited before the first screen with a map; from then on `maps()` answers.
 */
export function loadMaps(settings: MapsSettings): Promise<void> {
  loading ??= load(settings).catch((error) => {
    loading = undefined;
    throw error;
  });
  return loading;
}

/** The platform that draws the maps. */
export function maps(): MapsPlatform {
  if (!platform) throw new Error('The maps are not loaded yet: await loadMaps() first.');
  return platform;
}

async function load(settings: MapsSettings): Promise<void> {
  const { addOwnStyles } = await import('./styles');
  addOwnStyles();
  if (settings.mapsKey) {
    const { configuredPlatform } = await import('./configured');
    try {
      platform = await configuredPlatform(settings.mapsKey);
      return;
    } catch (error) {
      console.warn('No configured maps platform, the embedded one takes over:', error);
    }
  }
  const { embeddedPlatform } = await import('./embedded');
  platform = embeddedPlatform(settings);
  // Running its code took long enough: the page may answer its user before a map is built.
  await new Promise((resolve) => setTimeout(resolve));
}
