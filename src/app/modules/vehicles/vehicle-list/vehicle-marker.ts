import type { MapMarkerDTO, VehicleRecord } from '../../../entity';
import { toNumber } from '../../../utils';

/** A vehicle as the shared map takes it; none when it never reported a position. */
export function vehicleMarker(vehicle: VehicleRecord): MapMarkerDTO | null {
  const { ll, vehicleId, vehicleDisplayName = '', vehicleNumber = '', equipmentType } = vehicle;
  // A device that sees no satellite reports a latitude of 0: the map would show half the earth.
  if (!ll || toNumber(ll.latitude) === 0) return null;
  return {
    id: vehicleId,
    label: `${vehicleDisplayName} (${vehicleNumber})`,
    latitude: toNumber(ll.latitude),
    longitude: toNumber(ll.longitude),
    course: toNumber(ll.course),
    battery: toNumber(ll.battery),
    speedKPH: toNumber(ll.speedKPH),
    // Time 0 would mark a vehicle that is followed.
    timestamp: toNumber(ll.deviceTime) || undefined,
    equipmentType: equipmentType || 'car',
  };
}
