/*
 * Loads all fences and those attached to the vehicle's device, and gives both to the attachments
 * list together with the functions that add and remove one. Both loads start once the input is
 * there. The two commands go through onDevice, which supplies the device id they send, rather than
 * taking it from the input.
 */
import { ChangeDetectionStrategy, Component, type OnInit, inject, input } from '@angular/core';
import { tap } from 'rxjs';

import type { Id, VehicleRecord } from '../../../entity';
import { NotificationUtilService } from '../../../utils';
import {
  DeviceManagerService,
  GeofenceManagerService,
  VehicleManagerService,
} from '../../backend/services';
import { AttachmentsComponent, afterCommands, latest } from '../../ui-components';
import { fencesOfDevice } from '../fences-of-device';

/** The fences that a device reports when it enters or leaves them. Changes are sent at once. */
@Component({
  selector: 'vk-device-geofence',
  imports: [AttachmentsComponent],
  template: `
    <vk-attachments
      kind="Fence"
      badge="Geo-Alert"
      [of]="mappedFences"
      [all]="fences"
      idKey="geofenceid"
      nameKey="name"
      [attach]="addFence"
      [detach]="removeMapping"
      question="Do you want to remove the Fence alert?"
    />
  `,
  styles: `
    :host {
      display: block;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class DeviceGeofenceComponent implements OnInit {
  private readonly devices = inject(DeviceManagerService);
  private readonly geofences = inject(GeofenceManagerService);
  private readonly vehicles = inject(VehicleManagerService);
  private readonly toasts = inject(NotificationUtilService);

  /** Counts as it is when the component is made. */
  readonly vehicle = input.required<VehicleRecord>();

  protected readonly fences = latest(() => this.geofences.fetchAll(), afterCommands);
  /**
   * The vehicle is read inside the function, so nothing touches the input before ask is called. It
   * must have a deviceId by then.
   */
  protected readonly mappedFences = latest(
    () => fencesOfDevice(this.devices, this.vehicle().deviceId!),
    afterCommands,
  );

  /**
   * A required input can't be read in the constructor yet, and mappedFences needs it.
   */
  ngOnInit(): void {
    this.fences.ask();
    this.mappedFences.ask();
  }

  /**
   * An arrow function, because the template passes it on as a value and it must keep its `this`.
   * The ids are sent as text, the fence as a list of one.
   */
  protected readonly addFence = (geofenceid: Id) =>
    this.vehicles.onDevice(this.vehicle(), ({ deviceId }) =>
      this.devices.updateGeoFenceDeviceMapping({
        deviceid: String(deviceId),
        geofenceid: [String(geofenceid)],
        description: '',
        status: 'A',
      }),
    );

  /**
   * Here the fence goes as a single text, not a list. The message hangs on a value from the
   * command, so a failed removal doesn't show it.
   */
  protected readonly removeMapping = (geofenceid: Id) =>
    this.vehicles
      .onDevice(this.vehicle(), ({ deviceId }) =>
        this.devices.removeDeviceGeofence({
          deviceid: String(deviceId),
          geofenceid: String(geofenceid),
        }),
      )
      .pipe(tap(() => this.toasts.uiInfo({ summary: 'Info', detail: 'Alert removed' })));
}
