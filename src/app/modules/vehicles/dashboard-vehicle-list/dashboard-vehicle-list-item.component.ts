import { ChangeDetectionStrategy, Component, computed, input } from '@angular/core';

import type { VehicleRecord } from '../../../entity';
import { VehicleLiveDataComponent } from '../vehicle-live-data/vehicle-live-data.component';

@Component({
  selector: 'vk-dashboard-vehicle-list-item',
  imports: [VehicleLiveDataComponent],
  template: `
    @let shown = vehicle();
    <article class="card">
      <header class="card-header">
        {{ shown.vehicleDisplayName }}
        <span class="badge text-bg-secondary">{{ shown.vehicleNumber }}</span>
      </header>
      <div class="card-body">
        <small>{{ makerAndModel() }}</small>
        @if (shown.ll; as last) {
          <vk-vehicle-live-data [ll]="last" [vehicle]="shown.vehicleDisplayName" />
        }
      </div>
    </article>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class DashboardVehicleListItemComponent {
  readonly vehicle = input.required<VehicleRecord>();

  protected readonly makerAndModel = computed(() => {
    const { vehicleManfacturer, vehicleModel } = this.vehicle();
    return [vehicleManfacturer, vehicleModel].filter(Boolean).join(' - ');
  });
}
