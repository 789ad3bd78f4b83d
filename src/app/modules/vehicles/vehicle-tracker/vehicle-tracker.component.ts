/*
 * Takes the vehicle's id from the view state, fetches its last known location and, once that
 * arrives, asks for the address of that location. The template reads both results through computed
 * values, which stay undefined until there is something to show. The constructor starts it all and
 * also fills the toolbar.
 */
import { DecimalPipe } from '@angular/common';
import { ChangeDetectionStrategy, Component, computed, inject } from '@angular/core';
import { tap } from 'rxjs';

import type { Id, LastLocation, MapMarkerDTO } from '../../../entity';
import { toNumber } from '../../../utils';
import { StateDataResolverService } from '../../../utils/view-state';
import { VehicleManagerService } from '../../backend/services';
import { ToolbarUtil } from '../../common';
import { GoogleMapComponent, Vehicle, trackerStatus } from '../../tracker';
import { LoadStateComponent, latest, timeText } from '../../ui-components';
import { reading } from '../readings';

/** Where a single vehicle was last heard of. */
@Component({
  selector: 'vk-vehicle-tracker',
  imports: [DecimalPipe, GoogleMapComponent, LoadStateComponent],
  templateUrl: './vehicle-tracker.component.html',
  styleUrl: './vehicle-tracker.component.scss',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class VehicleTrackerComponent {
  private readonly vehicles = inject(VehicleManagerService);

  protected readonly reading = reading;
  protected readonly timeText = timeText;
  /**
   * The address field is declared further down, which works because this callback runs only after
   * an ask, and the constructor asks when all fields exist.
   */
  protected readonly location = latest((vehicleId: Id) =>
    this.vehicles
      .fetchVehicleLastKnownLocation(vehicleId)
      .pipe(tap((location) => this.address.ask(location))),
  );
  private readonly address = latest((location: LastLocation) => this.vehicles.getAddress(location));

  /**
   * Bundles the location with its marker and status, so all three change together and come from
   * the same answer.
   */
  protected readonly lastKnownLocation = computed(() => {
    const location = this.location.value();
    return location && { location, marker: markerOf(location), status: trackerStatus(location) };
  });
  /**
   * Each step may be missing: an empty results list has no first entry, so the outcome is
   * undefined instead of an error.
   */
  protected readonly lastAddress = computed(
    () => this.address.value()?.results?.[0]?.formatted_address,
  );

  constructor() {
    const resolver = inject(StateDataResolverService);
    const vehicleId = resolver.getCurrentId('vehicleId');
    this.addButtons(resolver.getCurrentStateRawData());
    // Without an id no request is made, and the toolbar buttons are there all the same.
    if (vehicleId) this.location.ask(vehicleId);
  }

  /**
   * Calls inject, so it has to run during construction; from a later event handler it would throw.
   */
  private addButtons(rawData: string): void {
    const toolbar = inject(ToolbarUtil);
    toolbar.addItemAtFirstIndex({
      label: 'Vehicles',
      icon: 'fa-arrow-circle-left',
      link: '/vehicles',
    });
    toolbar.addItem({
      label: 'Edit',
      icon: 'fa-pencil-square',
      link: `/edit-vehicles/${rawData}`,
    });
    toolbar.addItem({
      label: 'Tracker',
      icon: 'fa-map-marker',
      link: `/track-vehicles/${rawData}`,
    });
  }
}

/**
 * A missing speed becomes 0, while a reported 42 stays 42.
 */
function markerOf(location: LastLocation): MapMarkerDTO {
  return {
    label: 'Last known position',
    latitude: toNumber(location.latitude),
    longitude: toNumber(location.longitude),
    course: toNumber(location.course),
    speedKPH: location.speedKPH ?? 0,
    type: Vehicle.Car,
  };
}
