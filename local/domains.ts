import { alertSettingsOperations } from './alert-settings';
import { alertOperations } from './alerts';
import { billingOperations } from './billing';
import { brokerOperations } from './broker';
import { deviceUploadOperations } from './bulk/devices';
import { userUploadOperations } from './bulk/users';
import type { Domain } from './core/services';
import { deviceOperations } from './devices';
import { driverOperations } from './drivers';
import { geofenceOperations } from './geofences';
import { identityOperations } from './identity';
import { invoiceOperations } from './invoice';
import { mapOperations } from './maps';
import { phonebookOperations } from './phonebook';
import { registrationOperations } from './registration';
import { reportOperations } from './reports';
import { routeOperations } from './routes';
import { arrivalOperations } from './school/arrivals';
import { studentOperations } from './school/students';
import { sharingOperations } from './sharing';
import { tripOperations } from './trips';
import { userOperations } from './users';
import { vehicleOwnerOperations } from './vehicle-owners';
import { vehicleStatusOperations } from './vehicle-status';
import { vehicleOperations } from './vehicles';

/** Everything the server can do. A new domain is one file and one line here. */
export const domains: Domain[] = [
  identityOperations,
  userOperations,
  registrationOperations,
  vehicleOperations,
  deviceOperations,
  driverOperations,
  geofenceOperations,
  routeOperations,
  studentOperations,
  arrivalOperations,
  alertSettingsOperations,
  alertOperations,
  tripOperations,
  vehicleStatusOperations,
  vehicleOwnerOperations,
  deviceUploadOperations,
  userUploadOperations,
  reportOperations,
  billingOperations,
  invoiceOperations,
  sharingOperations,
  brokerOperations,
  phonebookOperations,
  mapOperations,
];
