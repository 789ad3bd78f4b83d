/*
 * Supplies what is particular to vehicles, while `RecordSelect` and the shared template do the
 * rest. A record becomes a choice through `keyOf` for its value and `nameOf` for its text.
 */
import { ChangeDetectionStrategy, Component, input, signal } from '@angular/core';

import type { VehicleRecord } from '../../../entity';
import { asPlainField } from '../form-field';
import { LoadStateComponent } from '../load-state/load-state.component';
import { RecordSelect } from './record-select.component';

/**
 * One of the user's vehicles, by its device's id or by another key.
 *
 *     readonly vehicles = vehicleList();
 *     <vk-vehicle-select formControlName="uniqueId" [of]="vehicles" />
 */
@Component({
  selector: 'vk-vehicle-select',
  imports: [LoadStateComponent],
  providers: [asPlainField(() => VehicleSelectComponent)],
  templateUrl: './record-select.component.html',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class VehicleSelectComponent extends RecordSelect<VehicleRecord> {
  readonly key = input<'deviceId' | 'vehicleId' | 'vehicleNumber'>('deviceId');
  readonly empty = signal('There are no vehicles yet.');
  readonly failed = signal('The vehicles could not be loaded.');

  /**
   * May be null, as for a vehicle without a device; such a choice is shown disabled.
   */
  protected keyOf(vehicle: VehicleRecord): unknown {
    return vehicle[this.key()];
  }

  protected nameOf({ vehicleDisplayName, vehicleNumber }: VehicleRecord): string {
    return `${vehicleDisplayName ?? ''}\u00a0${vehicleNumber ?? ''}`;
  }
}
