import type { GeoPoint } from '../../entity';
import { toNumber } from '../../utils';

export const toLatLng = ({ latitude, longitude }: GeoPoint) => ({
  lat: toNumber(latitude),
  lng: toNumber(longitude),
});

/** False for a position that isn't one: a single such point would spoil the fit of a whole map. */
export const isPlace = ({ lat, lng }: { lat: number; lng: number }) =>
  Math.abs(lat) <= 90 && Math.abs(lng) <= 180;
