import type { Form } from '../../core/formbuilder';
import type { Id, VehicleRecord } from '../../entity';

export interface VehicleValues {
  vehicleDisplayName: string;
  vehicleType: string;
  /** Make and model in one, as the lists of models have them: "Tata#Prima Series". */
  vehicleModel: string;
  vehicleNumber: string;
}

export const VEHICLE_FORM: Form<VehicleValues> = {
  elements: [
    {
      key: 'vehicleDisplayName',
      active: true,
      required: true,
      regex: /^[a-zA-Z0-9\s]{0,49}[a-zA-Z0-9]$/,
    },
    { key: 'vehicleType', active: true, required: true },
    { key: 'vehicleModel', active: true, required: true },
    {
      key: 'vehicleNumber',
      active: true,
      required: true,
      regex: /^[a-zA-Z0-9\s-]{0,12}[a-zA-Z0-9]$/,
    },
  ],
};

export interface NewVehicleValues extends VehicleValues {
  deviceId: Id;
}

export const NEW_VEHICLE_FORM: Form<NewVehicleValues> = {
  elements: [...VEHICLE_FORM.elements, { key: 'deviceId', active: true, required: true }],
};

/** What the forms show of a vehicle. */
export const valuesOf = ({ vehicleManfacturer, vehicleModel, ...vehicle }: VehicleRecord) => ({
  ...vehicle,
  vehicleModel: `${vehicleManfacturer ?? ''}#${vehicleModel ?? ''}`,
});

/** The record as the service takes it. No form shows the description, which stays as it is. */
export function vehicleOf(values: VehicleValues, vehicleDescription?: string): VehicleRecord {
  const [, make, model] = /^([^#]*)#?([^]*)$/.exec(values.vehicleModel)!;
  return {
    vehicleDescription,
    vehicleManfacturer: make,
    vehicleModel: model,
    vehicleDisplayName: values.vehicleDisplayName,
    vehicleNumber: values.vehicleNumber,
    vehicleType: values.vehicleType,
  };
}
