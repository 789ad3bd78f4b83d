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

/** What is known of where the user is. "unknown" may still change, "denied" only by the user. */
export type PhoneState = 'searching' | 'found' | 'unknown' | 'denied';

/** Calls back with every new position. Returns what ends it. */
export function watchPhone(
  take: (position: GeoPoint) => void,
  fail: (state: PhoneState) => void,
): () => void {
  if (!navigator.geolocation) {
    fail('unknown');
    return () => undefined;
  }
  const watchId = navigator.geolocation.watchPosition(
    ({ coords: { latitude, longitude } }) => take({ latitude, longitude }),
    (error) => {
      console.warn('Where you are is not known:', error.message);
      fail(error.code === error.PERMISSION_DENIED ? 'denied' : 'unknown');
    },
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
