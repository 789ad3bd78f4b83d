import { InfoWindow, Marker } from '../../../../platform/maps';
import type { MapMarkerDTO } from '../../../entity';
import { toLatLng } from '../places';
import type { VehicleTypeListService } from '../vehicle-type-list.service';

/** Up to how many degrees clockwise from east a heading picture serves, and its number. */
const HEADINGS: [upTo: number, picture: number][] = [
  [25, 0],
  [75, 315],
  [115, 270],
  [165, 225],
  [200, 180],
  [250, 135],
  [290, 90],
  [335, 45],
  [360, 0],
];

/**
 * The number of the picture that heads there. Pictures count counter-clockwise from east, `course`
 * clockwise from north.
 */
function getDegrees(course?: number): number | undefined {
  const fromEast = (course ?? NaN) - 90;
  const degrees = fromEast < 0 ? fromEast + 360 : fromEast;
  return degrees < 0 ? undefined : HEADINGS.find(([upTo]) => degrees <= upTo)?.[1];
}

export function getIcon({ type, course }: MapMarkerDTO, types: VehicleTypeListService): string {
  const base = types.getVehicle(type)?.type ?? 'vehicle';
  const degrees = getDegrees(course);
  const name = degrees === undefined ? base : `${base}-${degrees}`;
  return `assets/images/icons/vehicle/${name}.png`;
}

export function vehicleMarker(vehicle: MapMarkerDTO, types: VehicleTypeListService): Marker {
  return new Marker({
    position: toLatLng(vehicle),
    icon: getIcon(vehicle, types),
    title: vehicle.label,
  });
}

/** The vehicle's name and speed. */
export function prepareTemplate({ label, speedKPH }: MapMarkerDTO): InfoWindow {
  const content = document.createElement('div');
  content.innerHTML =
    '<h4></h4><table class="table table-sm"><tr><th>Speed</th><td></td></tr></table>';
  content.querySelector('h4')!.textContent = label;
  content.querySelector('td')!.textContent = String(speedKPH);
  return new InfoWindow({ content });
}
