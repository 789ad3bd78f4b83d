import { type Circle, type GeoMap, maps } from '../../../../platform/maps';

const LOOKS = {
  strokeColor: '#FF0000',
  strokeOpacity: 0.8,
  strokeWeight: 2,
  fillColor: '#1AB558',
  fillOpacity: 0.35,
  clickable: true,
  editable: true,
  draggable: true,
};
const DEFAULT_RADIUS = 200;

/** The circles around the stops of a route, by the number of the stop's box. */
export class StopCircles {
  private readonly circles = new Map<number, Circle>();

  /** The box's old circle goes. */
  draw(map: GeoMap, number: number, at: { lat: number; lng: number; radius?: number }): void {
    this.remove(number);
    const center = { lat: at.lat, lng: at.lng };
    const radius = at.radius || DEFAULT_RADIUS;
    this.circles.set(number, new (maps().Circle)({ ...LOOKS, map, center, radius }));
  }

  at(number: number): Circle | undefined {
    return this.circles.get(number);
  }

  clear(): void {
    for (const number of this.circles.keys()) this.remove(number);
  }

  remove(number: number): void {
    this.circles.get(number)?.setMap(null);
    this.circles.delete(number);
  }
}
