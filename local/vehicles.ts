/*
 * Lists, adds, edits and removes vehicles, mounts devices on them and tells where they are.
 * Requests that name a vehicle fetch it through ownVehicle first, and edits then write straight to
 * the stored row. Vehicle numbers are kept unique by refuseKnownNumber, which has to run before a
 * row is added or changed.
 */
import { nothing, refuse } from './core/answers';
import { clock, HOUR } from './core/clock';
import { anyText, instant, number, oneOf, read, text } from './core/fields';
import type { Domain } from './core/services';
import { page } from './core/table';
import {
  carrierOf,
  ownedBy,
  ownDevice,
  ownVehicle,
  positionOf,
  vehicleRecord,
  vehicles,
  vehiclesOf,
} from './fleet';
import { busRuns } from './world';

const DETAILS = {
  vehicleDisplayName: text,
  vehicleNumber: text,
  vehicleDescription: anyText,
  vehicleManfacturer: anyText,
  vehicleModel: anyText,
  vehicleType: anyText,
};

export const vehicleOperations: Domain = ({ api }) => {
  api.get('vehicles', ({ user, query }) => {
    const found = page(query, vehiclesOf(user), (vehicle) => [
      vehicle.vehicleDisplayName,
      vehicle.vehicleNumber,
      vehicle.vehicleManfacturer,
      vehicle.vehicleModel,
    ]);
    return { ...found, records: found.records.map(vehicleRecord) };
  });

  api.get('vehicles/:id', ({ user, params }) => [vehicleRecord(ownVehicle(user, params['id']))]);

  api.post('vehicles', 'ADD_VEHICLE', ({ user, body }) => {
    const details = read(body, DETAILS);
    refuseKnownNumber(details.vehicleNumber);
    // A new vehicle belongs to the user who adds it and has no device until one is mapped to it.
    const row = { ...details, ownership: ownedBy(user), status: 'A', deviceId: null };
    const { vehicleId } = vehicles.add(row);
    return { vehicelId: vehicleId };
  });

  api.put('vehicles/:id', 'EDIT_VEHICLE', ({ user, params, body }) => {
    const vehicle = ownVehicle(user, params['id']);
    const details = read(body, DETAILS);
    // The vehicle's own id is left out of the search, or saving it with its number unchanged would
    // be refused.
    refuseKnownNumber(details.vehicleNumber, vehicle.vehicleId);
    Object.assign(vehicle, details);
  });

  api.delete('vehicles/:id', 'EDIT_VEHICLE', ({ user, params }) => {
    vehicles.remove(ownVehicle(user, params['id']).vehicleId);
  });

  api.post('vehicles/devices', 'ADD_VEHICLE', ({ user, body }) => {
    const map = read(body, { vehicleId: number, deviceId: number, mappingStartDate: instant });
    const vehicle = ownVehicle(user, map.vehicleId);
    const device = ownDevice(user, map.deviceId);
    const { deviceId } = device;
    const carrier = vehicles.all().find((other) => other.deviceId === deviceId);
    // Only another vehicle's claim is refused, so a device stays on one vehicle at a time. Mapping
    // it again to the vehicle that has it passes and renews mountedAt.
    if (carrier && carrier !== vehicle) {
      refuse(`This device is mapped to ${carrier.vehicleDisplayName}`);
    }
    vehicle.deviceId = deviceId;
    device.mountedAt = clock.now();
  });

  /** Parents see their child's bus while it is on its way. */
  api.get('vehicles/:id/trackingstatus', ({ user, params }) => {
    const routeId = carrierOf(ownVehicle(user, params['id']).deviceId)?.routeId;
    const now = clock.now();
    // busRuns picks rounds by when they began, so the window reaches back: at 8:00 a round that
    // began at 7:10 is found, and its end may still lie ahead. A vehicle without a route has no
    // runs and is not live.
    const runs = routeId ? busRuns(routeId, now - 3 * HOUR, now) : [];
    return { isLiveTracking: runs.some(({ start, end }) => start <= now && now < end) };
  });

  api.post('location/getLast', 'anybody', ({ user, body }) => {
    const { id } = read(body, { id: number, idType: oneOf('vehicle') });
    const position = positionOf(ownVehicle(user, id).deviceId) ?? nothing();
    return { ...position, timestamp: position.deviceTime };
  });
};

/**
 * Searches the vehicles of all users, not just the caller's. Without an except no vehicle is left
 * out, which is what adding needs.
 */
function refuseKnownNumber(vehicleNumber: string, except?: number): void {
  const known = vehicles
    .all()
    .some((other) => other.vehicleNumber === vehicleNumber && other.vehicleId !== except);
  if (known) {
    refuse(`There is a vehicle with the number ${vehicleNumber} already`);
  }
}
