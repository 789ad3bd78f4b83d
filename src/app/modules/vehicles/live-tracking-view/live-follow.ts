import { DestroyRef, Injectable, effect, inject } from '@angular/core';
import { toObservable } from '@angular/core/rxjs-interop';
import { EMPTY, Subscription, catchError, concatMap, filter, of, switchMap, timer } from 'rxjs';

import type { LastLocation, LivePosition, VehicleRecord } from '../../../entity';
import { ApplicationMapManagerService, serverNow, toNumber } from '../../../utils';
import {
  VehicleManagerService,
  allRows,
  soundLocation,
  soundVehicle,
} from '../../backend/services';
import { isPlace, toLatLng } from '../../tracker/places';
import { reading } from '../readings';
import { LastLocationMqttBrokerService } from '../last-location-mqtt-broker/last-location-mqtt-broker.service';
import type { FleetRow } from '../vehicle-list/fleet-list';

const LOOK_MS = 5 * 60_000;
/** What a device sends late comes between newer positions. */
const LATE_MS = 60_000;
/** A clock that is right differs from the server's by less. */
const NOW_MS = 30_000;
/** On its way a vehicle is heard sooner. */
const SILENT_MS = 5_000;

/** Brings what a vehicle's device sends into its record and onto the live map. */
@Injectable()
export class LiveFollow {
  private readonly broker = inject(LastLocationMqttBrokerService);
  private readonly map = inject(ApplicationMapManagerService);
  private readonly vehicles = inject(VehicleManagerService);
  private subscriptions = new Subscription();
  /** Since when nothing was heard, the vehicle may have driven anywhere. */
  private isAfterGap = true;
  /** When a position was shown last, by a clock that nobody sets. */
  private shownMs = 0;
  private readonly connection = toObservable(this.broker.status);

  constructor() {
    effect(() => {
      if (this.broker.status() || this.broker.isRefused()) this.isAfterGap = true;
    });
    inject(DestroyRef).onDestroy(() => this.unsubscribeAll());
  }

  /** Also for hours: its device may come to drive another vehicle. */
  enableLiveTracking(row: FleetRow): void {
    this.follow(row);
    const looks = this.connection.pipe(
      switchMap(() => timer(0, LOOK_MS)),
      // Without an answer, what is known has to do.
      switchMap(() =>
        this.vehicles.fetchOneVehicle(row().vehicleId!).pipe(catchError(() => EMPTY)),
      ),
    );
    this.subscriptions.add(
      looks.subscribe(([now]) => {
        if (!now) return;
        if (String(now.deviceId) === String(row().deviceId)) {
          this.catchUp(row, soundVehicle(now));
          return;
        }
        row.update(({ ll, equipmentType }) => ({ ll, equipmentType, ...soundVehicle(now) }));
        this.enableLiveTracking(row);
      }),
    );
  }

  unsubscribeAll(): void {
    this.subscriptions.unsubscribe();
    this.subscriptions = new Subscription();
  }

  /** Begins with the position that is known. Without a device it stays at that. */
  private follow(row: FleetRow): void {
    this.unsubscribeAll();
    this.isAfterGap = true;
    this.shownMs = performance.now();
    const { deviceId, ll } = row();
    // Until then the map shows the place that it was told last, whosever that was.
    this.map.clearCurrentLocation();
    if (ll) this.map.setCurrentLocation(livePosition(row(), ll));
    if (deviceId === null || deviceId === undefined) return;

    this.subscriptions.add(
      this.broker.addDevice(deviceId).subscribe((message) => {
        const last = soundLocation(message);
        if (last && !this.isLate(last, row().ll)) this.show(row, last);
      }),
    );
    this.subscriptions.add(
      this.broker
        .addBattery(deviceId)
        .subscribe((batteryLastData) => row.update((vehicle) => ({ ...vehicle, batteryLastData }))),
    );
  }

  /** A vehicle that parked while this machine slept says nothing more. */
  private catchUp(row: FleetRow, stored: VehicleRecord): void {
    const { vehicleId, vehicleNumber: searchText = '' } = stored;
    // Only a list tells all readings of a position.
    const listed = allRows(
      (page) => this.vehicles.fetchVehicleList({ ...page, searchText }),
      'vehicleId',
    ).pipe(concatMap((rows) => rows.filter((vehicle) => vehicle.vehicleId === vehicleId)));
    const located = timer(SILENT_MS).pipe(
      filter(() => performance.now() - this.shownMs >= SILENT_MS),
      switchMap(() => (stored.ll ? of(stored) : listed)),
      catchError(() => EMPTY),
    );
    this.subscriptions.add(
      located.subscribe(({ ll }) => {
        if (!ll || reading(ll.deviceTime) <= reading(row().ll?.deviceTime)) return;
        // Nobody knows the way there, nor the one to the next message.
        this.isAfterGap = true;
        this.show(row, ll);
        this.isAfterGap = true;
      }),
    );
  }

  /** Where only older ones come, the device's clock was put back. */
  private isLate(last: LastLocation, known?: LastLocation): boolean {
    const isOlder = toNumber(last.deviceTime) < toNumber(known?.deviceTime);
    // A device that is right again may first send what it had stored.
    const isRightAgain = isAhead(known) && isOfNow(last);
    return isOlder && !isRightAgain && performance.now() - this.shownMs < LATE_MS;
  }

  private show(row: FleetRow, last: LastLocation): void {
    this.shownMs = performance.now();
    // The map takes a course of 0 for none and would keep the last one.
    if (toNumber(last.course) === 0) last.course = '1';
    row.update((vehicle) => ({ ...vehicle, ll: last }));
    if (!isPlace(toLatLng(last))) return;
    this.map.setCurrentLocation({ ...livePosition(row(), last), isAfterGap: this.isAfterGap });
    this.isAfterGap = false;
  }
}

/** By a clock that is wrong. */
const isAhead = (position?: LastLocation) => toNumber(position?.deviceTime) > serverNow() + LATE_MS;

const isOfNow = ({ deviceTime }: LastLocation) =>
  Math.abs(toNumber(deviceTime) - serverNow()) <= NOW_MS;

function livePosition({ equipmentType }: VehicleRecord, last: LastLocation): LivePosition {
  return {
    course: toNumber(last.course),
    latitude: toNumber(last.latitude),
    longitude: toNumber(last.longitude),
    speed: reading(last.speedKPH),
    equipmentType,
  };
}
