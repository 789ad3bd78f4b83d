/*
 * Checks the markup made from a vehicle's name: escaped signs, a number set small, empty parts
 * dropped, and the text for no name.
 */
import { vehicleLabel } from './vehicle-popup';

it.each([
  { name: 'Bus <4> (HR 26)', label: 'Bus &#60;4&#62; <small>(HR 26)</small>' },
  { name: 'Bus - 4 - HR 26', label: 'Bus - 4 - <small>HR 26</small>' },
  { name: 'Bus ( )', label: 'Bus' },
  { name: 'Bus - ', label: 'Bus' },
  { name: ' - HR 26', label: 'HR 26' },
  { name: ' ()', label: 'Name Not Available' },
])('labels "$name" without a gap for what is missing', ({ name, label }) => {
  expect(vehicleLabel(name)).toBe(label);
});
