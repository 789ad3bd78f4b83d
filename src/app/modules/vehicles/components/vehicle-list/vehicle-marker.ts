import type { MapMarkerDTO, VehicleRecord } from '../../../../entity';

/** A vehicle as the shared map takes it; none when it never reported a position. */
export function vehicleMarker(vehicle: VehicleRecord): MapMarkerDTO | null {
  const { ll, vehicleId, vehicleDisplayName = '', vehicleNumber = '', equipmentType } = vehicle;
  if (!ll) return null;
  const number = (value: unknown) => parseFloat(String(value));
  return {
    id: vehicleId,
    label: `${vehicleDisplayName} (${vehicleNumber})`,
    latitude: number(ll.latitude),
    longitude: number(ll.longitude),
    course: number(ll.course),
    battery: number(ll.battery),
    speedKPH: number(ll.speedKPH),
    timestamp: number(ll.deviceTime),
    equipmentType: equipmentType || 'car',
  };
}
