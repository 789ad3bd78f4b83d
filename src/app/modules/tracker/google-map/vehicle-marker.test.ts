/*
 * Checks which picture a car's course selects, including both sides of some range edges: course 20
 * lies 290 degrees clockwise from east and gives 90, 21 lies at 291 and gives 45.
 */
import { Vehicle, VehicleTypeListService } from '../vehicle-type-list.service';
import { getIcon } from './vehicle-marker';

it.each([
  [0, 'car-90'],
  [20, 'car-90'],
  [21, 'car-45'],
  [90, 'car-0'],
  [115, 'car-0'],
  [116, 'car-315'],
  [180, 'car-270'],
  [270, 'car-180'],
  [360, 'car-90'],
  [undefined, 'car'],
])('a car heading %s° shows %s.png', (course, picture) => {
  const marker = { label: '', latitude: 0, longitude: 0, speedKPH: 0, type: Vehicle.Car };
  const icon = getIcon({ ...marker, course: course as number }, new VehicleTypeListService());
  expect(icon).toBe(`assets/images/icons/vehicle/${picture}.png`);
});
