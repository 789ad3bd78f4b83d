import { DestroyRef, ErrorHandler, Injectable, inject, signal } from '@angular/core';
import {
  EMPTY,
  type Observable,
  Subject,
  catchError,
  concatMap,
  defaultIfEmpty,
  finalize,
  groupBy,
  ignoreElements,
  mergeMap,
  startWith,
  switchMap,
  take,
  tap,
} from 'rxjs';

import type { GeofenceRecord, Id, ServiceError, VehicleRecord } from '../../../entity';
import { Commands, NotificationUtilService } from '../../../utils';
import { GeofenceManagerService, VehicleManagerService } from '../../backend/services';
import { VehicleMessageBrokerService } from '../vehicle-message-broker.service';

export interface ParkingFenceEntry {
  deviceId?: Id;
  geoId?: Id;
  isAutoParking?: boolean;
}

interface Change {
  vehicle: VehicleRecord;
  isOn: boolean;
}

/** Which devices have a parking fence, and the switches that set and remove them. */
@Injectable()
export class ParkingFences {
  private readonly geofences = inject(GeofenceManagerService);
  private readonly vehicles = inject(VehicleManagerService);
  private readonly commands = inject(Commands);
  private readonly messages = inject(VehicleMessageBrokerService);
  private readonly toasts = inject(NotificationUtilService);
  private readonly errorHandler = inject(ErrorHandler);
  private readonly destroyRef = inject(DestroyRef);

  /** As the server last told; none while that isn't known. */
  readonly vehicleGeo = signal<readonly ParkingFenceEntry[] | undefined>(undefined);
  readonly isFailed = signal(false);

  private readonly changes = new Subject<Change>();
  /** The last change of each device that the server hasn't answered yet. */
  private readonly wanted = signal<ReadonlyMap<string, Change>>(new Map());

  constructor() {
    // One after the other for each vehicle: the last flip of a switch must also be the last to arrive.
    this.changes
      .pipe(
        groupBy(({ vehicle }) => vehicle.vehicleId),
        mergeMap((flips) => flips.pipe(concatMap((change) => this.send(change)))),
      )
      .subscribe();
  }

  /** Reads them anew. Ends without a value, also after a failure, which has been reported. */
  getAllGeoFence(): Observable<never> {
    const fences = this.geofences
      .fetchAll()
      .pipe(defaultIfEmpty<GeofenceRecord[], GeofenceRecord[]>([]));
    return this.commands.ended.pipe(
      startWith(null),
      // What is on its way when a command ends is old, whatever came of that.
      switchMap(() => fences),
      take(1),
      tap((fences) => {
        this.vehicleGeo.set(fences.filter(isParking).map(entryOf));
        this.isFailed.set(false);
      }),
      catchError((error) => {
        this.vehicleGeo.set(undefined);
        this.isFailed.set(true);
        this.errorHandler.handleError(error);
        return EMPTY;
      }),
      ignoreElements(),
    );
  }

  isAutoParkingExist(deviceId: Id): boolean {
    return !!this.vehicleGeo()?.some((entry) => entry.isAutoParking && sameDevice(entry, deviceId));
  }

  /** What the user set, until the server has answered. */
  wantedState(deviceId: Id): boolean | undefined {
    return this.wanted().get(String(deviceId))?.isOn;
  }

  updateGeoFence(vehicle: VehicleRecord, isOn: boolean): void {
    const change = { vehicle, isOn };
    this.wanted.update((wanted) => new Map(wanted).set(String(vehicle.deviceId), change));
    this.changes.next(change);
  }

  private send(change: Change): Observable<unknown> {
    const { vehicle, isOn } = change;
    const request = this.vehicles.onDevice(vehicle, (stored) =>
      isOn
        ? // It goes where the vehicle stands by now.
          this.vehicles
            .withLocation(stored)
            .pipe(concatMap((now) => this.geofences.updateGeoFenceService(now)))
        : this.geofences.disableGeoFenceService({ ...stored, ll: vehicle.ll }),
    );
    return request.pipe(
      tap(() => {
        this.confirm(vehicle.deviceId!, isOn);
        this.toasts.uiSuccess({ summary: 'Success', detail: 'Vehicle updated successfully' });
      }),
      catchError((error: ServiceError) => {
        this.errorHandler.handleError(error);
        if (error.isOutcomeUnknown) return this.getAllGeoFence();
        // The vehicle may have another device, or none: the next press finds the list as it is.
        this.messages.reloadVehicleList();
        return EMPTY;
      }),
      finalize(() => {
        this.forget(change);
        // The user may have left the list and come back: the new one has read the fences of before.
        if (this.destroyRef.destroyed) this.messages.reloadVehicleList();
      }),
    );
  }

  private confirm(deviceId: Id, isParked: boolean): void {
    const others = this.vehicleGeo()?.filter((entry) => !sameDevice(entry, deviceId));
    this.vehicleGeo.set(isParked && others ? [...others, { deviceId }] : others);
  }

  private forget(change: Change): void {
    const id = String(change.vehicle.deviceId);
    if (this.wanted().get(id) !== change) return;
    this.wanted.update((wanted) => new Map([...wanted].filter(([device]) => device !== id)));
  }
}

const sameDevice = (entry: ParkingFenceEntry, deviceId: Id) =>
  String(entry.deviceId) === String(deviceId);

const isParking = ({ geofenceType }: GeofenceRecord) => geofenceType === 'parking';

const entryOf = ({ deviceId, geofenceid, autoParking }: GeofenceRecord): ParkingFenceEntry => ({
  deviceId,
  geoId: geofenceid,
  isAutoParking: autoParking,
});
