/*
 * Checks which position a followed vehicle's row ends up with when live positions and server
 * records disagree about time. The broker is replaced by a subject that the tests feed, and
 * latitudes serve as labels: 27 is the starting position, 28 the first live one, 29 a later live
 * one and 30 the server's.
 */
import { signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { NEVER, Subject } from 'rxjs';

import { answer, provideRestTesting } from '../../../../testing';
import type { LastLocation, VehicleRecord } from '../../../entity';
import { LastLocationMqttBrokerService } from '../last-location-mqtt-broker/last-location-mqtt-broker.service';
import { LiveFollow } from './live-follow';

const NOW = Date.UTC(2026, 11, 23, 10);
const HOUR = 3_600_000;
const at = (latitude: number, deviceTime: number): LastLocation => ({
  latitude,
  longitude: 77,
  deviceTime,
});

let positions: Subject<LastLocation>;
/**
 * Shared by the tests: the row is set anew before each one, while the status keeps its value until
 * a test sets it.
 */
const row = signal<VehicleRecord>({});
const status = signal('');

beforeEach(() => {
  vi.useFakeTimers({ now: NOW });
  positions = new Subject();
  const broker = {
    status,
    isRefused: signal(false),
    addDevice: () => positions,
    addBattery: () => NEVER,
  };
  TestBed.configureTestingModule({
    providers: [
      provideRestTesting(),
      LiveFollow,
      { provide: LastLocationMqttBrokerService, useValue: broker },
    ],
  });
  row.set({ vehicleId: 1, deviceId: 7, ll: at(27, NOW - 9000) });
  TestBed.inject(LiveFollow).enableLiveTracking(row);
});
afterEach(() => vi.useRealTimers());

it.each([
  { name: 'a late position moves nothing', laterMs: 3_000, shown: 28 },
  { name: 'after a minute a clock that was put back counts', laterMs: 60_000, shown: 29 },
  { name: 'one that was ahead and is right again counts at once', aheadMs: HOUR, shown: 29 },
  { name: 'what it had stored before does not', aheadMs: HOUR, laterMs: 40_000, shown: 28 },
  { name: 'with one that stays ahead nothing changes', aheadMs: HOUR, stays: true, shown: 28 },
])('$name', ({ laterMs = 3_000, aheadMs = 0, stays, shown }) => {
  // The second position carries a time 2 s before NOW but arrives after laterMs, so it is 5, 62, 5
  // and 42 s old in the first four cases. In the last it is an hour ahead, yet still 2 s behind
  // the first.
  positions.next(at(28, NOW + aheadMs));
  vi.advanceTimersByTime(laterMs);
  positions.next(at(29, NOW - 2000 + (stays ? aheadMs : 0)));
  expect(row().ll?.latitude).toBe(shown);
});

it.each([
  { name: 'a vehicle that parked unheard stands where it is', deviceTime: NOW + 1, shown: 30 },
  { name: 'so does one followed without a connection', deviceTime: NOW + 1, shown: 30, lost: true },
  { name: 'what the server knows is older than the live position', deviceTime: NOW - 1, shown: 28 },
])('$name', ({ deviceTime, shown, lost }) => {
  status.set(lost ? 'reconnect' : '');
  positions.next(at(28, NOW));
  TestBed.tick();
  vi.advanceTimersByTime(0);
  // This record brings no position; the one to compare comes with the list that is answered five
  // seconds later.
  answer({ code: 200, data: [{ vehicleId: 1, deviceId: 7 }] }, 'vehicles/1');
  vi.advanceTimersByTime(5_000);
  // One millisecond on either side of the live position's time decides between 30 and 28.
  const records = [{ vehicleId: 1, deviceId: 7, ll: at(30, deviceTime) }];
  answer({ code: 200, data: { records } }, 'vehicles?');
  expect(row().ll?.latitude).toBe(shown);
});
