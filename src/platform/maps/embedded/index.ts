// By its path: the development server would look for a package's module behind its name.
import leafletCss from '../../../../node_modules/leaflet/dist/leaflet.css' with { loader: 'text' };

import type { MapsSettings } from '../../../environments/environment.types';
import { addStyles } from '../styles';
import type { MapOptions, MapsPlatform } from '../types';
import { createBaseLayer } from './base-map';
import { ControlPosition } from './controls';
import { Events } from './events';
import { LatLng, LatLngBounds } from './geo';
import { EmbeddedMap } from './map';
import { EmbeddedOverlayView } from './overlay-view';
import { directionsServiceOf, placesOf, WebServices } from './services';
import { EmbeddedCircle } from './shapes/circle';
import { EmbeddedPolygon } from './shapes/polygon';
import { EmbeddedPolyline, SymbolPath } from './shapes/polyline';
import { EmbeddedRectangle } from './shapes/rectangle';
import { TrafficLayer } from './traffic';

/** The platform that needs no key and no internet. */
export function embeddedPlatform(settings: MapsSettings): MapsPlatform {
  addStyles(leafletCss);
  // One instance serves the traffic layers, the directions and the places of this platform.
  const services = new WebServices(settings.servicesBase);
  return {
    Map: class extends EmbeddedMap {
      constructor(element: HTMLElement, options: MapOptions) {
        // The map's options are spread last and so win over settings of the same name. Each map
        // gets a base layer of its own.
        super(element, options, createBaseLayer({ ...settings, ...options }));
      }
    },
    LatLng,
    LatLngBounds,
    OverlayView: EmbeddedOverlayView,
    Polyline: EmbeddedPolyline,
    Polygon: EmbeddedPolygon,
    Circle: EmbeddedCircle,
    Rectangle: EmbeddedRectangle,
    TrafficLayer: class extends TrafficLayer {
      /**
       * Callers create the layer without arguments, so the services are bound to it here.
       */
      constructor() {
        super(services);
      }
    },
    DirectionsService: directionsServiceOf(services),
    places: placesOf(services),
    event: { trigger },
    SymbolPath,
    ControlPosition,
  } as MapsPlatform;
}

/**
 * A map is also an `Events`, so for "resize" both lines apply. The new size is looked at in a
 * microtask, after the listeners called by `fire` have run, and several triggers in one go lead to
 * one look. Objects of other kinds are ignored.
 */
function trigger(object: object, name: string): void {
  if (object instanceof EmbeddedMap && name === 'resize') object.resizeSoon();
  if (object instanceof Events) object.fire(name);
}
