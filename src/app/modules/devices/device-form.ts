import { type Form, NAME } from '../../core/formbuilder';

export interface DeviceValues {
  name: string;
  description: string;
  imei: string;
  equipmentType: string;
  /** The protocol that the device speaks. */
  model: string;
  vendorName: string;
  simNumber: string;
  /** Country code, "-" and digits. */
  mobileNumber: string;
  installationDate: Date | null;
  postLastLocation: string;
}

export const DEVICE_FORM: Form<DeviceValues> = {
  elements: [
    { key: 'name', active: true, required: true, regex: NAME },
    { key: 'description', active: true, required: false, regex: /^.{0,250}$/ },
    { key: 'imei', type: 'number', active: true, required: true, regex: /^[0-9]{1,18}$/ },
    // Before the protocol, which a change of the type empties.
    { key: 'equipmentType', active: true, required: true },
    { key: 'model', active: true, required: true },
    { key: 'vendorName', active: true, required: true },
    { key: 'simNumber', type: 'number', active: true, required: true, regex: /^[0-9]{0,20}$/ },
    // Old records may lack the country code: somebody has to choose it.
    { key: 'mobileNumber', active: true, required: true, regex: /^\s*\+\d{1,4}-/ },
    { key: 'installationDate', active: true, required: true },
    { key: 'postLastLocation', active: true, required: false },
  ],
};
