import { type GeoMap, Marker } from '../../../platform/maps';
import type { GeoPoint } from '../../entity';
import { toLatLng } from './places';

/** Calls back once with where the user is. A refusal is the user's right: nothing shows. */
export function findPhone(take: (position: GeoPoint) => void): void {
  navigator.geolocation?.getCurrentPosition(
    ({ coords: { latitude, longitude } }) => take({ latitude, longitude }),
    () => undefined,
  );
}

/** Calls back with every new position. Returns what ends it. */
export function watchPhone(take: (position: GeoPoint) => void): () => void {
  if (!navigator.geolocation) return () => undefined;
  const watchId = navigator.geolocation.watchPosition(
    ({ coords: { latitude, longitude } }) => take({ latitude, longitude }),
    (error) => console.warn('Where you are is not known:', error.message),
    { enableHighAccuracy: true },
  );
  return () => navigator.geolocation.clearWatch(watchId);
}

export function phoneMarker(map: GeoMap, position: GeoPoint): Marker {
  return new Marker({
    map,
    position: toLatLng(position),
    icon: 'assets/images/icons/location.png',
    title: 'You are here',
  });
}
