import { DirectionsRenderer, type GeoMap, maps } from '../../../../platform/maps';
import type { GeoPoint, VehicleRecord } from '../../../entity';
import { isPlace, toLatLng } from '../places';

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
