/*
 * Lets a user attach fences to one device and detach them again. Two lists feed the attachments
 * picker: the fences that can be chosen, and those already mapped to the device. A change is sent
 * to the device service, and after it both lists are asked for again, so the picker follows what
 * is stored instead of editing its lists locally. Attaching goes through the submission, while
 * detaching first waits for the confirm dialog.
 */
import { ChangeDetectionStrategy, Component, type OnInit, inject, input } from '@angular/core';
import { map, tap } from 'rxjs';

import type { GeofenceRecord, Id } from '../../../../entity';
import { NotificationUtilService } from '../../../../utils';
import { DeviceManagerService, GeofenceManagerService } from '../../../backend/services';
import {
  AttachmentsComponent,
  type Choice,
  ConfirmDialogService,
  latest,
  submission,
} from '../../../ui-components';
import { fencesOfDevice } from '../../fences-of-device';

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
      [isSubmitting]="isSubmitting()"
      (attach)="addFence($event)"
      (detach)="removeMapping($event)"
    />
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class DeviceGeofenceComponent implements OnInit {
  private readonly devices = inject(DeviceManagerService);
  private readonly geofences = inject(GeofenceManagerService);
  private readonly dialogs = inject(ConfirmDialogService);
  private readonly toasts = inject(NotificationUtilService);
  private readonly submission = submission();

  /** Counts as it is when the component is made. */
  readonly deviceId = input.required<Id>();

  protected readonly fences = latest(() =>
    this.geofences.fetchAll().pipe(map((fences) => fences.map(choiceOf))),
  );
  protected readonly mappedFences = latest(() =>
    fencesOfDevice(this.devices, this.deviceId()).pipe(map((fences) => fences.map(choiceOf))),
  );
  protected readonly isSubmitting = this.submission.isSubmitting;

  /**
   * A required input has no value while the constructor runs and reading it then throws, so the
   * first load, which needs deviceId for the mapped fences, waits until here.
   */
  ngOnInit(): void {
    this.loadData();
  }

  protected addFence(geofenceid: unknown): void {
    // Both ids go out as text, and the fence id sits in a list of one. Removal sends the bare id
    // instead, so the two payloads are not interchangeable.
    const change = {
      deviceid: String(this.deviceId()),
      geofenceid: [String(geofenceid)],
      description: '',
      status: 'A',
    };
    this.submission.submit(this.devices.updateGeoFenceDeviceMapping(change), () => this.loadData());
  }

  protected removeMapping(geofenceid: unknown): void {
    const change = { deviceid: String(this.deviceId()), geofenceid: String(geofenceid) };
    this.dialogs.confirm({
      title: 'Are you sure!',
      content: 'Do you want to remove the Fence alert?',
      style: 'danger',
      // Removal bypasses the submission, so isSubmitting stays as it is meanwhile. The tap reacts
      // to an emitted value, so a failed removal neither reloads the lists nor reports success.
      run: () =>
        this.devices.removeDeviceGeofence(change).pipe(
          tap(() => {
            this.loadData();
            this.toasts.uiInfo({ summary: 'Info', detail: 'Alert removed' });
          }),
        ),
    });
  }

  private loadData(): void {
    this.fences.ask();
    this.mappedFences.ask();
  }
}

/**
 * The default covers a missing name, not one that is null.
 */
function choiceOf({ name = '', geofenceid }: GeofenceRecord): Choice {
  return { label: name, value: geofenceid };
}
