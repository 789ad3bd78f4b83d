import type { VehicleRecord } from '../../../../entity';
import { soundVehicle } from '../../../backend/services';

/**
 * The vehicle that another screen hands over to be followed at once; none when the data is
 * something else. Anybody can write an address, so the device must be a number: it names topics.
 */
export function vehicleFromState(data: unknown): VehicleRecord | undefined {
  const vehicle = data as VehicleRecord | null;
  if (typeof vehicle?.ll !== 'object' || !vehicle.ll) return undefined;
  const hasDevice = /^\d+$/.test(String(vehicle.deviceId));
  return { ...soundVehicle(vehicle), deviceId: hasDevice ? vehicle.deviceId : null };
}
