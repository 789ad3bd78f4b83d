import { signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { NEVER, Subject } from 'rxjs';

import { provideRestTesting } from '../../../../testing';
import type { LastLocation, VehicleRecord } from '../../../entity';
import { LastLocationMqttBrokerService } from '../last-location-mqtt-broker/last-location-mqtt-broker.service';
import { LiveFollow } from './live-follow';

const NOW = Date.UTC(2026, 11, 23, 10);
const at = (latitude: number, deviceTime: number): LastLocation => ({
  latitude,
  longitude: 77,
  deviceTime,
});

it.each([
  { name: 'a late position moves nothing', known: NOW + 1000, shown: 28 },
  {
    name: 'after a clock that was far ahead all positions count',
    known: NOW + 3_600_000,
    shown: 29,
  },
])('$name', ({ known, shown }) => {
  vi.useFakeTimers({ now: NOW });
  const positions = new Subject<LastLocation>();
  const broker = { status: signal(''), addDevice: () => positions, addBattery: () => NEVER };
  TestBed.configureTestingModule({
    providers: [
      provideRestTesting(),
      LiveFollow,
      { provide: LastLocationMqttBrokerService, useValue: broker },
    ],
  });
  const row = signal<VehicleRecord>({ vehicleId: 1, deviceId: 7, ll: at(27, NOW - 9000) });
  TestBed.inject(LiveFollow).enableLiveTracking(row);
  positions.next(at(28, known));
  positions.next(at(29, NOW - 2000));
  expect(row().ll?.latitude).toBe(shown);
  vi.useRealTimers();
});
