/*
 * Reads and changes geofences, and the parking fences of vehicles, below the `geofences` address.
 * A single fence is named by an id that `fill` encodes into the address, while batches and parking
 * requests carry what they need in the body. The whole list is gathered page by page with
 * `allRows`. The starting places and the device mapping are answered here, without a request.
 */
import { Injectable } from '@angular/core';
import { EMPTY, type Observable, of } from 'rxjs';

import type { GeofenceRecord, Id, MapLocation, VehicleRecord } from '../../../entity';
import { allRows } from './all-rows';
import { BaseHttpService } from './base-http.service';
import { fill } from './fill';

/**
 * Subscribers all get this same array, so a change made by one would show for the others. South
 * and west are negative: Australia lies at -25.2744, 133.7751.
 */
const DEFAULT_LOCATIONS: MapLocation[] = [
  { key: 'IN', label: 'India', latitude: 20.5937, longitude: 78.9629 },
  { key: 'US', label: 'USA', latitude: 37.0902, longitude: -95.7129 },
  { key: 'UK', label: 'United Kingdom', latitude: 55.3781, longitude: 3.436 },
  { key: 'AU', label: 'Australia', latitude: -25.2744, longitude: 133.7751 },
  { key: 'SA', label: 'South America', latitude: -8.7832, longitude: -55.4915 },
];

@Injectable({ providedIn: 'root' })
export class GeofenceManagerService extends BaseHttpService {
  /**
   * Fields are set in the order they stand, so the root has to come before the addresses built
   * from it.
   */
  private readonly SERVICE_ROOT = `${this.BASE_URL}geofences`;
  /**
   * `{p}` and `{ps}` stay open until a page is asked for. The space in the sort order is encoded
   * here already.
   */
  private readonly FETCH_GEOFENCE = `${this.SERVICE_ROOT}?p={p}&ps={ps}&s=name%20asc`;
  private readonly FETCH_ONE = `${this.SERVICE_ROOT}/{id}`;
  private readonly SAVE_GEOFENCE = this.SERVICE_ROOT;
  private readonly UPDATE_GEOFENCE = `${this.SERVICE_ROOT}/{id}`;
  private readonly DELETE_GEOFENCE = `${this.SERVICE_ROOT}/{id}`;
  private readonly SAVE_GEOFENCE_BATCH = `${this.SERVICE_ROOT}/batch`;
  private readonly UDPATE_VEHICLE_GEOFENCE = `${this.SERVICE_ROOT}/parking`;
  private readonly DISABLE_VEHICLE_GEOFENCE = `${this.SERVICE_ROOT}/parking/disable`;
  private readonly UPDATE_AUTO_PARKING = `${this.SERVICE_ROOT}/parking/updateautoparking`;

  fetchAll(): Observable<GeofenceRecord[]> {
    return allRows<GeofenceRecord>(
      (page) => this.fetchPage(this.FETCH_GEOFENCE, page),
      'geofenceid',
    );
  }

  fetchOne(geofenceId: Id): Observable<GeofenceRecord> {
    return this.send('GET', fill(this.FETCH_ONE, { id: geofenceId }));
  }

  /** Gives the record an empty description if it has none; so do the batches. */
  save(fence: GeofenceRecord): Observable<unknown> {
    return this.send('POST', this.SAVE_GEOFENCE, described(fence));
  }

  /**
   * Sends the record as it stands: unlike in `save` and the batches, a missing description is not
   * filled in.
   */
  put(fence: GeofenceRecord): Observable<unknown> {
    return this.send('PUT', fill(this.UPDATE_GEOFENCE, { id: fence.geofenceid }), fence);
  }

  delete(geofenceId: Id): Observable<unknown> {
    return this.send('DELETE', fill(this.DELETE_GEOFENCE, { id: geofenceId }));
  }

  saveBatch(fences: GeofenceRecord[]): Observable<unknown> {
    return this.send('POST', this.SAVE_GEOFENCE_BATCH, { geofenceData: fences.map(described) });
  }

  /**
   * Same address and same body as `saveBatch`; only the method PUT makes it an edit.
   */
  editBatch(fences: GeofenceRecord[]): Observable<unknown> {
    return this.send('PUT', this.SAVE_GEOFENCE_BATCH, { geofenceData: fences.map(described) });
  }

  /** Draws a parking fence around the vehicle where it stands now. */
  updateGeoFenceService(vehicle: VehicleRecord): Observable<unknown> {
    return this.send('POST', this.UDPATE_VEHICLE_GEOFENCE, {
      ...positionOf(vehicle),
      ...namesOf(vehicle),
    });
  }

  /** Takes the parking fence away. */
  disableGeoFenceService(vehicle: VehicleRecord): Observable<unknown> {
    return this.send('POST', this.DISABLE_VEHICLE_GEOFENCE, {
      ...positionOf(vehicle),
      deviceId: String(vehicle.deviceId),
    });
  }

  updateAutoParking(vehicle: VehicleRecord, autoParking: boolean): Observable<unknown> {
    return this.send('POST', this.UPDATE_AUTO_PARKING, { ...namesOf(vehicle), autoParking });
  }

  /** Places from which a new fence may start. */
  getDefaultLocations(): Observable<MapLocation[]> {
    return of(DEFAULT_LOCATIONS);
  }

  /**
   * Completes at once without a value, so a subscriber hears nothing but the end.
   */
  fetchDeviceMapping(_request: unknown): Observable<never> {
    return EMPTY;
  }
}

/**
 * Changes the caller's own object, not a copy. Only null and undefined become '', so a text that
 * is there stays.
 */
function described(fence: GeofenceRecord): GeofenceRecord {
  fence.description ??= '';
  return fence;
}

/**
 * Without `ll` both values are undefined, and JSON leaves such keys out.
 */
function positionOf({ ll }: VehicleRecord) {
  return { latitude: ll?.latitude, longitude: ll?.longitude };
}

/**
 * Turns everything into text: device 7 becomes '7', and a missing name or number becomes ''.
 */
function namesOf({ deviceId, vehicleDisplayName, vehicleNumber }: VehicleRecord) {
  return {
    deviceId: String(deviceId),
    vehicleName: String(vehicleDisplayName ?? ''),
    vehicleNumber: String(vehicleNumber ?? ''),
  };
}
