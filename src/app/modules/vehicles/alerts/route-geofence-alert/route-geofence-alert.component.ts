/*
 * Offers a button that opens the view for creating a fence and hands over the ids of the vehicle
 * and its device. It sends no request itself.
 */
import { ChangeDetectionStrategy, Component, inject, input } from '@angular/core';

import type { VehicleRecord } from '../../../../entity';
import { StateDataResolverService } from '../../../../utils/view-state';

/** Leads to the map on which a fence along a route is drawn for the device. */
@Component({
  selector: 'vk-route-geofence-alert',
  template: `
    <div class="setting">
      <span>Route Geofence</span>
      <button type="button" class="btn btn-sm btn-primary" (click)="createGeofence()">ADD</button>
    </div>
  `,
  styleUrl: '../setting-rows.scss',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class RouteGeofenceAlertComponent {
  private readonly views = inject(StateDataResolverService);

  readonly vehicle = input.required<VehicleRecord>();

  protected createGeofence(): void {
    // Read at the click, so the ids belong to the vehicle that the card shows at that moment. Only
    // the ids are passed on, not the record.
    const { vehicleId, deviceId } = this.vehicle();
    this.views.gotoState('create-geofence', { vehicleId, deviceId });
  }
}
