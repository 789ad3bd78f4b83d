import { DirectionsRenderer, type GeoMap, Marker, maps } from '../../../../platform/maps';
import type { GeoPoint, VehicleRecord } from '../../../entity';
import { isPlace, toLatLng } from '../places';

/** The phone's own place on a map. */
export function phoneMarker(map: GeoMap, position: GeoPoint): Marker {
  return new Marker({
    map,
    position: toLatLng(position),
    icon: 'assets/images/icons/location.png',
    title: 'You are here',
  });
}

/** Calls back with every new position of the phone. Returns what ends it. */
export function watchPhone(take: (position: GeoPoint) => void): () => void {
  if (!navigator.geolocation) return () => undefined;
  const watchId = navigator.geolocation.watchPosition(
    ({ coords: { latitude, longitude } }) => take({ latitude, longitude }),
    (error) => console.warn('The position of this device is not known:', error.message),
    { enableHighAccuracy: true },
  );
  return () => navigator.geolocation.clearWatch(watchId);
}

/** The way on foot from the phone to a vehicle. */
export class WalkingRoute {
  private shown?: DirectionsRenderer;
  private asked = 0;
  /** Also while its answer is under way, and after a refusal: nobody wants to be told twice. */
  isAsked = false;

  draw(map: GeoMap, from: GeoPoint, { ll }: VehicleRecord): void {
    this.remove();
    const destination = ll && toLatLng(ll);
    if (!destination || !isPlace(destination)) return;
    this.isAsked = true;
    const { asked } = this;
    new (maps().DirectionsService)().route(
      { origin: toLatLng(from), destination, travelMode: 'WALKING', avoidTolls: true },
      (directions, status) => {
        if (asked !== this.asked) return;
        if (status !== 'OK' || !directions) {
          alert(`Could not display directions due to: ${status}`);
          return;
        }
        this.shown = new DirectionsRenderer({ map, draggable: true, suppressMarkers: true });
        this.shown.setDirections(directions);
      },
    );
  }

  /** Also drops an answer that is still to come. */
  remove(): void {
    this.asked++;
    this.isAsked = false;
    this.shown?.setMap(null);
    this.shown = undefined;
  }
}
