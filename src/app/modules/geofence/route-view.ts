import type { MapOptions } from '../../../platform/maps';

/** How the maps open on which roads are looked for. */
export const ROUTE_VIEW: MapOptions = {
  center: { lat: 28.419581, lng: 77.038085 },
  zoom: 12,
  mapTypeId: 'terrain',
  streetViewControl: false,
};
