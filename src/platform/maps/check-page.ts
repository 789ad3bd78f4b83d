import type { MapsSettings } from '../../environments/environment.types';
import * as layer from '.';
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
  try {
    await layer.loadMaps(settings);
    Object.assign(window, { mapsLayer: layer });
    const findings = await checkConformance(layer.maps(), host as HTMLElement);
    for (const { check, fault } of findings) {
      const item = document.createElement('li');
      item.textContent = fault ? `${check}: ${fault}` : check;
      item.className = fault ? 'text-danger' : '';
      list.append(item);
    }
    const faults = findings.filter(({ fault }) => fault).length;
    status.textContent = faults ? `${faults} of ${findings.length} checks failed` : 'All is well';
  } catch (error) {
    status.textContent = `The maps could not be loaded: ${error}`;
  }
}
