/*
 * Reads and changes vehicles, with their devices, routes, sharing and positions. Most methods fill
 * an address and leave the request to the inherited senders. A few do more: the paged list is
 * cleaned by soundVehicle, onDevice reads the vehicle again before a command goes out,
 * withLocation joins a vehicle with its last position, and fetchCurrentTrip follows a 403 with a
 * second request. Model lists come from the app's own assets, and addresses of points from
 * GoogleService.
 */
import { Injectable, inject } from '@angular/core';
import { type Observable, catchError, concatMap, defaultIfEmpty, map, of, throwError } from 'rxjs';

import type {
  CurrentTripRequest,
  GeoLocationGoogle,
  GeoPoint,
  Id,
  LastLocation,
  LiveStatusCounts,
  LiveTrackingStatus,
  MasterDataItem,
  NewVehicle,
  PaginationRequest,
  PaginationResponse,
  RouteRecord,
  ServiceResponse,
  TripRow,
  TripTrace,
  VehicleDeviceMapping,
  VehicleRecord,
  VehicleRouteChange,
  VehicleShare,
  VehicleShift,
  VehicleUnshare,
} from '../../../entity';
import { toNumber } from '../../../utils';
import { BaseHttpService } from './base-http.service';
import { traceOf } from './envelope';
import { fill } from './fill';
import { GoogleService } from './google.service';
import { onStored, refused } from './on-stored';
import { requireId } from './require-id';
import { soundVehicle } from './sound-vehicle';

/**
 * The smallest page there is to ask for: one record, no search. fetchCurrentTrip uses it as a
 * probe and drops the records, so only the outcome of the request counts.
 */
const ONE = { page: 0, pageSize: 1, searchText: '', searchParameter: {}, sort: {} };

@Injectable({ providedIn: 'root' })
export class VehicleManagerService extends BaseHttpService {
  private readonly google = inject(GoogleService);

  private readonly SERVICE_ROOT = `${this.BASE_URL}vehicles`;
  private readonly FETCH_VEHICLE_LIST_URL = `${this.SERVICE_ROOT}?p={p}&ps={ps}&st={st}`;
  /**
   * This address, the update and the removal are the same text; the verb decides what happens to
   * the vehicle.
   */
  private readonly FETCH_ONE_VEHIDLE = `${this.SERVICE_ROOT}/{id}`;
  private readonly ADD_VEHICLE = this.SERVICE_ROOT;
  private readonly UDPATE_VEHICLE = `${this.SERVICE_ROOT}/{id}`;
  private readonly REMOVE_VEHICLE = `${this.SERVICE_ROOT}/{id}`;
  private readonly FETCH_ALL_VEHICLE_SUMMARY = `${this.SERVICE_ROOT}/getAllStatusSummary`;
  private readonly VEHICLES_FOR_USER = `${this.SERVICE_ROOT}/user`;
  private readonly SHIFT_VEHICLES = `${this.SERVICE_ROOT}/shift`;
  private readonly SHARE_VEHICLES = `${this.SERVICE_ROOT}/share`;
  private readonly UNSHARE_VEHICLES = `${this.SERVICE_ROOT}/unshare`;
  private readonly UPDATE_MAPPING = `${this.SERVICE_ROOT}/devices`;
  private readonly FETCH_DEVICE_MAPPING = `${this.SERVICE_ROOT}/{id}/devices`;
  private readonly FETCH_VEHICLE_ROUTE_MAPPING = `${this.SERVICE_ROOT}/{id}/route`;
  private readonly FETCH_VEHICLE_MAPPED_ROUTES = `${this.SERVICE_ROOT}/{id}/route/mapping`;
  private readonly MAP_UNMAP_ROUTES = `${this.SERVICE_ROOT}/{id}/route/mapping`;
  private readonly FETCH_LIVE_TRACKING_STATUS = `${this.SERVICE_ROOT}/{id}/trackingstatus`;
  private readonly FETCH_VEHICLE_LAST_LOCATION = `${this.BASE_URL}location/getLast`;
  private readonly MONITOR_LAST_LOCATION = `${this.BASE_URL}devices/location/monitor`;
  /**
   * Only id and date are slots, the other parameters are fixed. The id is the device's uniqueId,
   * not the vehicle's id.
   */
  private readonly FETCH_CURRENT_TRIP = `${this.BASE_URL}devices/{id}/trips/currenttrip?rt=array&zl=1&date={date}`;
  /**
   * A relative path without BASE_URL, so the browser loads it from where the app itself is served.
   * It still passes through sendForList, so the file must have the shape that method expects of a
   * reply.
   */
  private readonly VEHICLE_MODEL_MASTER = 'assets/stub/master_data/vehicle-model-master.json';
  private readonly VEHICLE_BUS_MODEL_MASTER =
    'assets/stub/master_data/vehicle-model-bus-master.json';

  fetchVehicleList(request: PaginationRequest): Observable<PaginationResponse<VehicleRecord>> {
    // Entries that are no objects, such as a string, are dropped before soundVehicle sees them.
    // The page's other fields stay as they came, so a page may hold fewer records than they
    // suggest.
    return this.fetchPage<VehicleRecord>(this.FETCH_VEHICLE_LIST_URL, request).pipe(
      map((page) => ({ ...page, records: page.records.filter(isObject).map(soundVehicle) })),
    );
  }

  /** Yields a list of one. */
  fetchOneVehicle(vehicleId: Id): Observable<VehicleRecord[]> {
    return this.sendForList('GET', fill(this.FETCH_ONE_VEHIDLE, { id: vehicleId }));
  }

  /**
   * Sends a command to the device that a screen shows in a vehicle. The device may have been moved
   * to another vehicle meanwhile, which the command would hit: then nothing is sent.
   */
  onDevice<Answer>(
    { vehicleId, deviceId }: { vehicleId?: Id; deviceId?: Id | null },
    send: (vehicle: VehicleRecord) => Observable<Answer>,
  ): Observable<Answer> {
    // Ids are compared as text, so a 7 from the server matches a "7" from the screen. A null does
    // not match a missing id, since "null" and "undefined" differ; the command is then refused.
    return onStored(this.fetchOneVehicle(vehicleId!), (vehicle) =>
      String(vehicle.deviceId) === String(deviceId)
        ? send(vehicle)
        : refused('This vehicle has another device now. Please open it once more.'),
    );
  }

  /** Also marks the given record as active. */
  addVehicle(vehicle: VehicleRecord): Observable<NewVehicle> {
    // Changes the caller's own object, at the call and not on success: the status stays 'A' even
    // if the request fails.
    vehicle.status = 'A';
    // An empty reply gives requireId undefined, as there is no other id to fall back on for a new
    // vehicle. The spelling vehicelId is that of the reply, and callers read it so too.
    return this.send<NewVehicle | null>('POST', this.ADD_VEHICLE, vehicle).pipe(
      map((created) => ({ vehicelId: requireId(created?.vehicelId) })),
    );
  }

  updateVehicle(vehicle: VehicleRecord): Observable<unknown> {
    // The id in the address comes from the record, so a vehicle without its vehicleId cannot be
    // updated here.
    return this.send('PUT', fill(this.UDPATE_VEHICLE, { id: vehicle.vehicleId }), vehicle);
  }

  removeVehicle(vehicleId: Id): Observable<unknown> {
    return this.send('DELETE', fill(this.REMOVE_VEHICLE, { id: vehicleId }));
  }

  /** Fastens a device to a vehicle. */
  updateMapping(mapping: VehicleDeviceMapping): Observable<unknown> {
    return this.send('POST', this.UPDATE_MAPPING, mapping);
  }

  fetchDeviceMapping(vehicleId: Id): Observable<unknown> {
    return this.send('GET', fill(this.FETCH_DEVICE_MAPPING, { id: vehicleId }));
  }

  /** Yields the envelope itself, also one that reports a failure. */
  fetchAllVehicleStatusSummary(): Observable<ServiceResponse<LiveStatusCounts>> {
    // Goes past the inherited send, which is why the envelope stays whole. Callers must look into
    // it themselves, because only a failed request reaches catchError.
    return this.http
      .post<ServiceResponse<LiveStatusCounts>>(this.FETCH_ALL_VEHICLE_SUMMARY, {})
      .pipe(catchError(BaseHttpService.catchError));
  }

  fetchVehicleLastKnownLocation(vehicleId: Id): Observable<LastLocation> {
    const request = { id: vehicleId, idType: 'vehicle' };
    return this.send('POST', this.FETCH_VEHICLE_LAST_LOCATION, request, 'read');
  }

  /** Adds where the vehicle was last heard of. Only lists of vehicles tell that by themselves. */
  withLocation(vehicle: VehicleRecord): Observable<VehicleRecord> {
    // The request may end without a value. Without the null put in for that case, concatMap would
    // never run, and the caller would get neither a vehicle nor the refusal.
    return this.fetchVehicleLastKnownLocation(vehicle.vehicleId!).pipe(
      defaultIfEmpty(null),
      concatMap((last) => {
        // Devices that see no satellite report a latitude of 0.
        if (!last || !toNumber(last.latitude)) {
          return refused('This vehicle has not sent a position yet.');
        }
        const { timestamp } = last;
        // The order of the spread matters: timestamp is only a stand-by for both times. With
        // timestamp 1000 and deviceTime 900, deviceTime ends as 900 and serverTime as 1000. The
        // result is a new object, and the given vehicle keeps its old ll.
        return of({ ...vehicle, ll: { deviceTime: timestamp, serverTime: timestamp, ...last } });
      }),
    );
  }

  /** Asks the server to publish the positions of a device for a while. */
  monitorLastLocation(filter: PaginationRequest<{ uniqueId: Id }>): Observable<unknown> {
    return this.send('POST', this.MONITOR_LAST_LOCATION, filter, 'read');
  }

  /** Hands on failures as they come, "no data" too. */
  fetchCurrentTrip({ uniqueId, date }: CurrentTripRequest): Observable<TripTrace<TripRow>> {
    return this.sendRaw<TripTrace<TripRow> | null>(
      'GET',
      fill(this.FETCH_CURRENT_TRIP, { id: uniqueId, date }),
    ).pipe(
      map((trip) => traceOf(trip)),
      catchError((failure) => {
        // Prepared once for both branches. After a 403 the list is asked for first: if that
        // succeeds or ends empty, the caller still gets the trip's own failure; if it fails, that
        // error takes its place. Other failures go on at once.
        const failed = throwError(() => failure);
        // A refusal here ends no session. Where it is over, another call does.
        return failure.status === 403
          ? this.fetchVehicleList(ONE).pipe(
              defaultIfEmpty(null),
              concatMap(() => failed),
            )
          : failed;
      }),
    );
  }

  fetchVehiclesForUser(userId: Id): Observable<VehicleRecord[]> {
    return this.sendForList('POST', this.VEHICLES_FOR_USER, { userId });
  }

  shareVehicles(share: VehicleShare): Observable<unknown> {
    return this.send('POST', this.SHARE_VEHICLES, share);
  }

  /** Hands vehicles over to another user for good. */
  shiftVehicles(shift: VehicleShift): Observable<unknown> {
    return this.send('POST', this.SHIFT_VEHICLES, shift);
  }

  unshareVehicles(unshare: VehicleUnshare): Observable<unknown> {
    return this.send('POST', this.UNSHARE_VEHICLES, unshare);
  }

  /** The vehicle's routes with their stops. */
  fetchRouteMapping(vehicleId: Id): Observable<RouteRecord[]> {
    return this.sendForList('GET', fill(this.FETCH_VEHICLE_ROUTE_MAPPING, { id: vehicleId }));
  }

  fetchVehicleMappedRoutes(vehicleId: Id): Observable<RouteRecord[]> {
    return this.sendForList('GET', fill(this.FETCH_VEHICLE_MAPPED_ROUTES, { id: vehicleId }));
  }

  mapUnmapRoute(vehicleId: Id, change: VehicleRouteChange): Observable<unknown> {
    return this.send('POST', fill(this.MAP_UNMAP_ROUTES, { id: vehicleId }), change);
  }

  fetchLiveTrackingStatus(vehicleId: Id): Observable<LiveTrackingStatus> {
    return this.send('GET', fill(this.FETCH_LIVE_TRACKING_STATUS, { id: vehicleId }));
  }

  fetchVehicleModelList(): Observable<MasterDataItem[]> {
    return this.sendForList('GET', this.VEHICLE_MODEL_MASTER);
  }

  fetchVehicleBusModelList(): Observable<MasterDataItem[]> {
    return this.sendForList('GET', this.VEHICLE_BUS_MODEL_MASTER);
  }

  getAddress(point: GeoPoint): Observable<GeoLocationGoogle> {
    return this.google.reverseGeocode(point);
  }
}

/**
 * Lets null through, as typeof null is 'object'; soundVehicle then turns it into an empty record.
 */
const isObject = (record: unknown) => typeof record === 'object';
