import L from 'leaflet';
import { type Look, PaintedLayer } from './base-layer';
import { Outlines } from './outlines';
import { read } from './reader';
import { Roads } from './roads';

export interface BaseLayerOptions extends Look {
  /** Base of the web services; ends in "/". */
  servicesBase: string;
  /** Map tiles in place of the painted map. */
  tiles?: { url: string; attribution: string; maxZoom?: number };
  /** A file of country outlines in place of the built-in one. */
  outlines?: string;
}

/** What a painted map offers beyond map tiles. */
export type BaseLayer = L.Layer & Partial<Pick<PaintedLayer, 'setLook' | 'setSeen'>>;

// Shared by all maps of the page, so that the next one shows at once.
const outlines = new Map<string, Promise<Outlines>>();
const roads = new Map<string, Roads>();

export function createBaseLayer(options: BaseLayerOptions): BaseLayer {
  const { servicesBase, tiles } = options;
  if (tiles) {
    return L.tileLayer(tiles.url, {
      attribution: tiles.attribution,
      maxZoom: 20,
      maxNativeZoom: tiles.maxZoom,
    });
  }
  if (!roads.has(servicesBase)) roads.set(servicesBase, new Roads(servicesBase));
  const sources = {
    coarse: () => load(options.outlines ?? 'assets/maps/countries-50m.json'),
    fine: options.outlines ? undefined : () => load('assets/maps/countries-10m.json'),
    roads: roads.get(servicesBase)!,
  };
  const attribution = options.outlines ? '' : 'Outlines: Natural Earth';
  return new PaintedLayer(sources, options, attribution);
}

function load(url: string): Promise<Outlines> {
  let known = outlines.get(url);
  if (!known) {
    known = read('outlines', url).then((data) => new Outlines(data));
    outlines.set(url, known);
    known.catch(() => outlines.delete(url));
  }
  return known;
}
