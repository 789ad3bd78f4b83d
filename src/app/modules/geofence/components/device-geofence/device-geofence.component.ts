import {
  ChangeDetectionStrategy,
  Component,
  type OnInit,
  inject,
  input,
  signal,
} from '@angular/core';
import { map, tap } from 'rxjs';

import type { GeofenceRecord, Id } from '../../../../entity';
import { NotificationUtilService } from '../../../../utils';
import { DeviceManagerService, GeofenceManagerService } from '../../../backend/services';
import {
  BusyButtonComponent,
  ConfirmDialogService,
  LoadStateComponent,
  PictureButtonComponent,
  latest,
  submission,
} from '../../../ui-components';
import { fencesOfDevice } from '../../fences-of-device';
import { type FenceOption, FilterGeofenceListPipe } from '../../pipes/filter-geofence-list.pipe';

/** The fences that a device reports when it enters or leaves them. Changes are sent at once. */
@Component({
  selector: 'vk-device-geofence',
  imports: [
    BusyButtonComponent,
    FilterGeofenceListPipe,
    LoadStateComponent,
    PictureButtonComponent,
  ],
  templateUrl: './device-geofence.component.html',
  styleUrl: './device-geofence.component.scss',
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
    this.geofences
      .fetchAll()
      .pipe(map((all) => all.map(({ name, geofenceid }) => option(name, geofenceid)))),
  );
  protected readonly mappedFences = latest(() => fencesOfDevice(this.devices, this.deviceId()));
  protected readonly selectedFence = signal('');
  protected readonly isSubmitting = this.submission.isSubmitting;

  ngOnInit(): void {
    this.loadData();
  }

  protected addFence(): void {
    const change = {
      deviceid: String(this.deviceId()),
      geofenceid: [this.selectedFence()],
      description: '',
      status: 'A',
    };
    this.submission.submit(this.devices.updateGeoFenceDeviceMapping(change), () => this.loadData());
  }

  protected removeMapping({ geofenceid }: GeofenceRecord): void {
    const change = { deviceid: String(this.deviceId()), geofenceid: String(geofenceid) };
    this.dialogs.confirm({
      title: 'Are you sure!',
      content: 'Do you want to remove the Fence alert?',
      style: 'danger',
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
    this.selectedFence.set('');
    this.fences.ask();
    this.mappedFences.ask();
  }
}

const option = (label = '', value: Id = ''): FenceOption => ({ label, value });
