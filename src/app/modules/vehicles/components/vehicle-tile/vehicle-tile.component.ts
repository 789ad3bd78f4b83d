import { DecimalPipe } from '@angular/common';
import { ChangeDetectionStrategy, Component, computed, inject, input, output } from '@angular/core';

import type { RoleKey, VehicleRecord } from '../../../../entity';
import { listStatus } from '../../../tracker';
import { RipplerDirective, SwitchDirective } from '../../../ui-components';
import { VehicleBatteryPipe } from '../../pipes/vehicle-battery.pipe';
import { reading } from '../../readings';
import { STATUS_LOOKS } from '../../status-looks';
import { VehicleLiveDataComponent } from '../vehicle-live-data/vehicle-live-data.component';
import { ParkingFences } from '../vehicle-list/parking-fences';

/** A vehicle in the list of the home screen. */
@Component({
  selector: 'vk-vehicle-tile',
  imports: [
    DecimalPipe,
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
  /** What the user may do. */
  readonly roles = input.required<ReadonlySet<RoleKey>>();

  readonly follow = output<void>();
  /** Follows the vehicle if it is on a route now. */
  readonly followOnRoute = output<void>();
  readonly share = output<void>();
  readonly edit = output<void>();

  protected readonly status = computed(() => listStatus(this.vehicle().ll));
  protected readonly look = computed(() => STATUS_LOOKS[this.status()]);
  protected readonly reading = reading;

  protected hasParkingControl(): boolean {
    const { deviceId, ll } = this.vehicle();
    const isKnown = !!this.fences.vehicleGeo();
    return isKnown && !!ll && deviceId != null && this.roles().has('PARKING_GEOFENCE');
  }
}
