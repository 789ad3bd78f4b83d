import { ChangeDetectionStrategy, Component, inject, signal, viewChild } from '@angular/core';

import { maps } from '../../platform/maps';
import type { TripRow, VehicleRecord } from '../entity';
import { LiveTrackingMapComponent } from '../modules/tracker';
import { ApplicationMapManagerService } from '../utils';

const START = { latitude: 28.42, longitude: 77.04 };

/** The map components without a server's data. Browser tests feed them through `window.bench`. */
@Component({
  selector: 'vk-maps-workbench',
  imports: [LiveTrackingMapComponent],
  template: `
    @switch (shown()) {
      @case ('live') {
        <vk-live-tracking-map [vehicle]="vehicle" (currentMap)="current = $event" />
      }
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class MapsWorkbenchComponent {
  protected readonly shown = signal<'live' | 'none'>('none');
  protected readonly live = viewChild(LiveTrackingMapComponent);
  protected readonly mapManager = inject(ApplicationMapManagerService);
  protected readonly maps = maps;
  protected current: unknown;

  protected readonly vehicle: VehicleRecord = {
    vehicleId: 7,
    vehicleDisplayName: 'School bus <b>4</b>',
    vehicleNumber: 'HR 26 AB 1234',
    equipmentType: 'bus',
    ll: { ...START, course: 40, speedKPH: 12, deviceTime: Date.now() },
  };

  /** Around the start, with the speed going up and down. */
  protected readonly trip = Array.from({ length: 120 }, (_, i): TripRow => {
    const angle = (i / 120) * 5;
    return [
      START.latitude + 0.02 * Math.sin(angle) + 0.003 * Math.sin(i / 7),
      START.longitude + 0.03 * Math.cos(angle) - 0.03,
      Date.now() - (120 - i) * 60_000,
      15 + 20 * Math.sin(i / 9),
      0.2,
      0,
      0,
      { 0: 'start', 119: 'stop' }[i] ?? '',
    ];
  });

  constructor() {
    Object.assign(window, { bench: this });
  }
}
