import type { MapsSettings } from '../../environments/environment.types';
import * as layer from '.';
import { configuredPlatform, hearRefusal } from './configured';
import { checkConformance } from './conformance';

/**
 * The page `#/maps-check` of every build: does the deployment's maps platform do what the screens
 * need? Browser tests build maps of their own here, with `window.mapsLayer`.
 */
export async function showMapsCheck(settings: MapsSettings): Promise<void> {
  document.title = 'Maps check';
  document.body.innerHTML = `
    <main class="container-fluid py-3">
      <h1 class="h4">Maps check</h1>
      <p role="status">Checking…</p>
      <ul></ul>
      <div id="map" style="height: 60vh"></div>
    </main>`;
  const [status, list, host] = ['p', 'ul', '#map'].map((part) => document.querySelector(part)!);
  const platform = settings.mapsKey ? 'Hosted maps platform' : 'Built-in maps, as no key is set';
  let isRefused = false;
  const tell = (result: string) => {
    if (!isRefused) status.textContent = `${platform}: ${result}`;
  };
  const refuse = () => {
    tell('the key was refused');
    isRefused = true;
  };
  try {
    tell('checking…');
    const maps = await load(settings, refuse);
    const findings = await checkConformance(maps, host as HTMLElement);
    for (const { check, fault } of findings) {
      const item = document.createElement('li');
      item.textContent = fault ? `${check}: ${fault}` : check;
      item.className = fault ? 'text-danger' : '';
      list.append(item);
    }
    const faults = findings.filter(({ fault }) => fault).length;
    tell(faults ? `${faults} of ${findings.length} checks failed` : 'all is well');
  } catch (error) {
    tell(`no map. ${error}`);
  }
}

/** The screens do with the built-in maps where the hosted platform doesn't come. Here it has to. */
async function load(settings: MapsSettings, refuse: () => void): Promise<layer.MapsPlatform> {
  if (settings.mapsKey) {
    hearRefusal(refuse);
    return configuredPlatform(settings.mapsKey);
  }
  await layer.loadMaps(settings);
  Object.assign(window, { mapsLayer: layer });
  return layer.maps();
}
