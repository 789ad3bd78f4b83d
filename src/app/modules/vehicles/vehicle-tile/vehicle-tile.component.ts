import { DecimalPipe } from '@angular/common';
import { ChangeDetectionStrategy, Component, inject, input, output } from '@angular/core';

import type { RoleKey, VehicleRecord } from '../../../entity';
import { RipplerDirective } from '../../ui-components/directives/rippler.directive';
import { SwitchDirective } from '../../ui-components/directives/switch.directive';
import { GeofenceExistPipe } from '../pipes/geofence-exist.pipe';
import { VehicleBatteryPipe } from '../pipes/vehicle-battery.pipe';
import { reading } from '../readings';
import type { StatusLook } from '../status-looks';
import { VehicleLiveDataComponent } from '../vehicle-live-data/vehicle-live-data.component';
import { ParkingFences } from '../vehicle-list/parking-fences';

/** A vehicle in the list of the home screen. */
@Component({
  selector: 'vk-vehicle-tile',
  imports: [
    DecimalPipe,
    GeofenceExistPipe,
    RipplerDirective,
    SwitchDirective,
    VehicleBatteryPipe,
    VehicleLiveDataComponent,
  ],
  templateUrl: './vehicle-tile.component.html',
  styleUrl: './vehicle-tile.component.scss',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class VehicleTileComponent {
  protected readonly fences = inject(ParkingFences);

  readonly vehicle = input.required<VehicleRecord>();
  /** Of the vehicle's state. */
  readonly look = input.required<StatusLook>();
  /** What the user may do. */
  readonly roles = input.required<ReadonlySet<RoleKey>>();

  /** The server is asked whether the vehicle is on a route. */
  readonly isChecked = input(false);

  readonly follow = output<void>();
  /** Follows the vehicle if it is on a route now. */
  readonly followOnRoute = output<void>();
  readonly share = output<void>();
  readonly edit = output<void>();

  protected readonly reading = reading;

  protected hasParkingControl(): boolean {
    const { deviceId, ll } = this.vehicle();
    const isKnown = !!this.fences.vehicleGeo();
    return isKnown && !!ll && deviceId != null && this.roles().has('PARKING_GEOFENCE');
  }
}
