/*
 * Puts one map component at a time on the page, fed with made-up vehicles, trips and fences around
 * a fixed start. A browser test reaches the instance through `window.bench`, picks a map by
 * setting `shown`, and reads back what the maps emit from `current` and `fences`. Those two are
 * plain fields because the template only writes them; what it has to react to is held in signals.
 */
import { ChangeDetectionStrategy, Component, inject, signal, viewChild } from '@angular/core';

import { type DrawnShape, maps } from '../../platform/maps';
import type { GeofenceOverlay, MapMarkerDTO, TripRow, VehicleRecord } from '../entity';
import { ApplicationMapComponent } from '../modules/common/application-map';
import { GoogleMapComponent, LiveTrackingMapComponent, Vehicle } from '../modules/tracker';
import { ApplicationLayoutService, ApplicationMapManagerService } from '../utils';
import { StateDataResolverService } from '../utils/view-state';

const START = { latitude: 28.42, longitude: 77.04 };

/** The map components without a server's data. Browser tests feed them through `window.bench`. */
@Component({
  selector: 'vk-maps-workbench',
  imports: [ApplicationMapComponent, GoogleMapComponent, LiveTrackingMapComponent],
  template: `
    @switch (shown()) {
      @case ('live') {
        <vk-live-tracking-map [vehicle]="vehicle" (currentMap)="current = $event" />
      }
      @case ('fences') {
        <vk-google-map
          geoMode
          [mapCenter]="start"
          [geoOverlay]="fence()"
          (geoUpdated)="fences = $event"
        />
      }
      @case ('vehicle') {
        <vk-google-map [mapCenter]="start" [vehicles]="fleet(6)" [paths]="[path]" />
      }
      @case ('fleet') {
        <div class="column"><vk-application-map /></div>
      }
    }
  `,
  styles: '.column { position: relative; height: 100vh; }',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class MapsWorkbenchComponent {
  /**
   * "none" matches no case, so no map is created until a test picks one.
   */
  protected readonly shown = signal<'live' | 'fleet' | 'fences' | 'vehicle' | 'none'>('none');
  /**
   * Undefined unless "live" is on show.
   */
  protected readonly live = viewChild(LiveTrackingMapComponent);
  protected readonly mapManager = inject(ApplicationMapManagerService);
  protected readonly resolver = inject(StateDataResolverService);
  protected readonly layout = inject(ApplicationLayoutService);
  protected readonly maps = maps;
  protected current: unknown;
  protected readonly start = START;
  protected readonly fence = signal<GeofenceOverlay | undefined>(undefined);
  protected fences: DrawnShape[] = [];

  protected readonly vehicle: VehicleRecord = {
    vehicleId: 7,
    vehicleDisplayName: 'School bus <b>4</b>',
    vehicleNumber: 'HR 26 AB 1234',
    equipmentType: 'bus',
    ll: { ...START, course: 40, speedKPH: 12, deviceTime: Date.now() },
  };

  /** Around the start, with the speed going up and down. */
  protected readonly trip = Array.from({ length: 120 }, (_, i): TripRow => {
    // Stays below 5 radians, less than a full turn, so the path doesn't close. At i = 0 both sines
    // are 0 and the cosine term is cancelled by the -0.03, so the trip begins exactly at the
    // start.
    const angle = (i / 120) * 5;
    // The order of the values is what counts in a row. Times are a minute apart, from 120 minutes
    // ago to one minute ago.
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

  /**
   * Field initializers run from top to bottom, so this has to stay below `trip`.
   */
  protected readonly path = this.trip.map(([latitude, longitude]) => ({ latitude, longitude }));

  /** A fleet around the start, in every state. */
  protected fleet(count: number): MapMarkerDTO[] {
    // The square root spreads the vehicles evenly over an oval instead of crowding them in the
    // middle, where i = 0 lies. Speed, age and equipment repeat at different intervals, so that
    // their combinations vary. The age changes with every second vehicle: i = 4 and 5 are 7
    // minutes old, and it takes at least 7 vehicles to get one of 2000 minutes.
    return Array.from({ length: count }, (_, i) => ({
      id: i + 1,
      label: `${['Tempo', 'School bus', 'Car', 'Water tanker'][i % 4]} ${i + 1} (HR 26 AB ${1000 + i})`,
      latitude: START.latitude + 0.045 * Math.sin(i * 2.4) * Math.sqrt(i / count),
      longitude: START.longitude + 0.075 * Math.cos(i * 2.4) * Math.sqrt(i / count),
      course: (i * 47) % 360,
      speedKPH: (i % 3) * 9,
      timestamp: Date.now() - [0, 1, 7, 2000][(i >> 1) % 4] * 60_000 - 1,
      type: Vehicle.Car,
      equipmentType: ['truck', 'bus', 'device', 'truck', 'mobile'][i % 5],
    }));
  }

  constructor() {
    // `protected` holds for the type checker alone, so a test can use these members at run time.
    Object.assign(window, { bench: this });
  }
}
