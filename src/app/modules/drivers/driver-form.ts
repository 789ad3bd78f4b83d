/*
 * Describes a driver's three values and their form rules: all are required, and the RFID has 1 to
 * 18 characters.
 */
import { type Form, NAME } from '../../core/formbuilder';

export interface DriverValues {
  name: string;
  rfid: string;
  /** Country code, "-" and digits. */
  mobileNumber: string;
}

export const DRIVER_FORM: Form<DriverValues> = {
  elements: [
    { key: 'name', active: true, required: true, regex: NAME },
    { key: 'rfid', active: true, required: true, regex: /^.{1,18}$/ },
    { key: 'mobileNumber', active: true, required: true },
  ],
};
