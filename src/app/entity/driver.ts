import type { Id } from './values';

export interface Driver {
  driverId?: Id;
  name?: string;
  /** Number of the RFID card. */
  rfid?: string;
  /** Read: country code, "-" and ten digits. */
  mobile?: string;
  /** Written: country code, "-" and ten digits. */
  mobileNumber?: string;
  status?: string;
}
