import { type LatLng, maps } from '../../../platform/maps';
import type { GeoPoint } from '../../entity';
import { toNumber } from '../../utils';

/** A latitude of 0 is none: devices that see no satellite report it. */
export const toLatLng = ({ latitude, longitude }: GeoPoint) => ({
  lat: toNumber(latitude) || NaN,
  lng: toNumber(longitude),
});

/** The same as the maps have it: some of their things take no other. */
export function getLatLng(point: GeoPoint): LatLng {
  const { lat, lng } = toLatLng(point);
  return new (maps().LatLng)(lat, lng);
}

/** False for a position that isn't one: a single such point would spoil the fit of a whole map. */
export const isPlace = ({ lat, lng }: { lat: number; lng: number }) =>
  Math.abs(lat) <= 90 && Math.abs(lng) <= 180;
