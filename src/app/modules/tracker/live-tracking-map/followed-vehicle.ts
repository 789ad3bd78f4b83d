import { type GeoMap, type LatLng, type Polyline, maps } from '../../../../platform/maps';
import type { LivePosition, NumberText } from '../../../entity';
import { type Moveable, moveMarker, stopGlide } from '../glide';
import type { VehiclePopup } from '../overlays/vehicle-popup';
import { getLatLng, isPlace, toLatLng } from '../places';
import { movingStatus, vehicleIcon } from '../vehicle-state';
import { Busy } from './busy';

/** A position that is being shown keeps others away for this long, or until the vehicle is there. */
const BUSY_MS = 1000;

/** The vehicle on the live map: it glides from position to position and draws its way behind it. */
export class FollowedVehicle implements Moveable {
  private readonly moves = new Busy(BUSY_MS);
  /** The way travelled, its newest point first. */
  private line!: Polyline;
  /** From there to the vehicle: so short that it can move with every step. */
  private tip!: Polyline;

  constructor(
    private readonly map: GeoMap,
    readonly marker: VehiclePopup,
    /** Called at every step. */
    private readonly moved: (place: LatLng) => void,
  ) {
    this.beginLine();
  }

  take(position: LivePosition): void {
    const { course, speed, equipmentType, isAfterGap } = position;
    if (!isPlace(toLatLng(position)) || (this.moves.isBusy && !isAfterGap)) return;
    const icon = vehicleIcon(equipmentType, movingStatus(speed));
    this.lengthenLine();
    if (isAfterGap) {
      // No drive straight across the houses: it is simply there.
      stopGlide(this);
      this.setPosition(getLatLng(position), course, icon);
      this.beginLine();
      return;
    }
    moveMarker(this, position, course, this.moves.start(), icon);
  }

  getPosition(): LatLng {
    return this.marker.getPosition();
  }

  setPosition(place: LatLng, course?: NumberText, carName?: string): void {
    this.marker.setPosition(place, course, carName);
    const tip = this.tip.getPath();
    if (tip.getLength()) tip.setAt(0, place);
    this.moved(place);
  }

  private beginLine(): void {
    const place = this.getPosition();
    this.tip?.setMap(null);
    this.line = this.draw(place);
    this.tip = this.draw(place, place);
  }

  private lengthenLine(): void {
    const place = this.getPosition();
    const way = this.line.getPath();
    // Nobody knew yet where it was.
    if (!way.getLength()) return;
    // A vehicle that stands for hours adds nothing.
    if (way.getAt(0).lat() === place.lat() && way.getAt(0).lng() === place.lng()) return;
    way.insertAt(0, place);
    this.tip.getPath().setAt(1, place);
  }

  private draw(...places: LatLng[]): Polyline {
    return new (maps().Polyline)({
      map: this.map,
      path: places.map((place) => ({ lat: place.lat(), lng: place.lng() })).filter(isPlace),
      geodesic: true,
      strokeColor: '#025094',
      strokeOpacity: 1,
      strokeWeight: 2.4,
    });
  }
}
