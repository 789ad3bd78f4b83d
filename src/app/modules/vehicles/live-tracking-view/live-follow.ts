import { DestroyRef, Injectable, effect, inject } from '@angular/core';
import { EMPTY, Subscription, catchError, switchMap, timer } from 'rxjs';

import type { LastLocation, LivePosition, VehicleRecord } from '../../../entity';
import { ApplicationMapManagerService, serverNow, toNumber } from '../../../utils';
import { VehicleManagerService, soundLocation, soundVehicle } from '../../backend/services';
import { isPlace, toLatLng } from '../../tracker/places';
import { reading } from '../readings';
import { LastLocationMqttBrokerService } from '../last-location-mqtt-broker/last-location-mqtt-broker.service';
import type { FleetRow } from '../vehicle-list/fleet-list';

const LOOK_MS = 5 * 60_000;
const MOST_AHEAD_MS = 60_000;

/** Brings what a vehicle's device sends into its record and onto the live map. */
@Injectable()
export class LiveFollow {
  private readonly broker = inject(LastLocationMqttBrokerService);
  private readonly map = inject(ApplicationMapManagerService);
  private readonly vehicles = inject(VehicleManagerService);
  private subscriptions = new Subscription();
  /** Since when nothing was heard, the vehicle may have driven anywhere. */
  private isAfterGap = true;

  constructor() {
    effect(() => {
      if (this.broker.status()) this.isAfterGap = true;
    });
    inject(DestroyRef).onDestroy(() => this.unsubscribeAll());
  }

  /** Also for hours: its device may come to drive another vehicle. */
  enableLiveTracking(row: FleetRow): void {
    this.follow(row);
    const looks = timer(0, LOOK_MS).pipe(
      // Without an answer, what is known has to do.
      switchMap(() =>
        this.vehicles.fetchOneVehicle(row().vehicleId!).pipe(catchError(() => EMPTY)),
      ),
    );
    this.subscriptions.add(
      looks.subscribe(([now]) => {
        if (!now || String(now.deviceId) === String(row().deviceId)) return;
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
    const { deviceId, ll } = row();
    // Until then the map shows the place that it was told last, whosever that was.
    this.map.clearCurrentLocation();
    if (ll) this.map.setCurrentLocation(livePosition(row(), ll));
    if (deviceId === null || deviceId === undefined) return;

    this.subscriptions.add(
      this.broker.addDevice(deviceId).subscribe((message) => {
        const last = soundLocation(message);
        if (!last || isLate(last, row().ll)) return;
        // The map takes a course of 0 for none and would keep the last one.
        if (toNumber(last.course) === 0) last.course = '1';
        row.update((vehicle) => ({ ...vehicle, ll: last }));
        if (!isPlace(toLatLng(last))) return;
        this.map.setCurrentLocation({
          ...livePosition(row(), last),
          isAfterGap: this.isAfterGap,
        });
        this.isAfterGap = false;
      }),
    );
    this.subscriptions.add(
      this.broker
        .addBattery(deviceId)
        .subscribe((batteryLastData) => row.update((vehicle) => ({ ...vehicle, batteryLastData }))),
    );
  }
}

/** A clock that was far ahead and has been put right makes no position a late one. */
function isLate(last: LastLocation, known?: LastLocation): boolean {
  const knownMs = toNumber(known?.deviceTime);
  return toNumber(last.deviceTime) < knownMs && knownMs < serverNow() + MOST_AHEAD_MS;
}

function livePosition({ equipmentType }: VehicleRecord, last: LastLocation): LivePosition {
  return {
    course: toNumber(last.course),
    latitude: toNumber(last.latitude),
    longitude: toNumber(last.longitude),
    speed: reading(last.speedKPH),
    equipmentType,
  };
}
