import { ChangeDetectionStrategy, Component, computed, inject } from '@angular/core';
import { ReactiveFormsModule } from '@angular/forms';
import { type Observable, map, of, switchMap, tap } from 'rxjs';

import { FormBuilderService } from '../../../core/formbuilder';
import type { Id, VehicleRecord } from '../../../entity';
import { NotificationUtilService, serverNow } from '../../../utils';
import { DeviceManagerService, VehicleManagerService } from '../../backend/services';
import {
  BusyButtonComponent,
  FieldComponent,
  LoadStateComponent,
  flapForm,
  latest,
} from '../../ui-components';
import { VehicleMessageBrokerService } from '../vehicle-message-broker.service';
import { NEW_VEHICLE_FORM, vehicleOf } from '../vehicle-form';
import { vehicleModels } from '../vehicle-models';
import { VehicleFieldsComponent } from '../vehicle-fields/vehicle-fields.component';

/** Creates a vehicle and fastens a free device to it: two requests, each of which may fail. */
@Component({
  selector: 'vk-add-vehicle',
  imports: [
    BusyButtonComponent,
    FieldComponent,
    LoadStateComponent,
    ReactiveFormsModule,
    VehicleFieldsComponent,
  ],
  templateUrl: './add-vehicle.component.html',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class AddVehicleComponent {
  private readonly client = inject(VehicleManagerService);
  private readonly deviceClient = inject(DeviceManagerService);
  private readonly messages = inject(VehicleMessageBrokerService);
  private readonly toasts = inject(NotificationUtilService);
  private readonly flap = flapForm();
  /** The vehicle that was created, as long as it has no device. */
  private created?: VehicleRecord;

  protected readonly vehicleForm = inject(FormBuilderService).build(NEW_VEHICLE_FORM);
  protected readonly models = vehicleModels();
  protected readonly devices = latest(() =>
    this.deviceClient.unmappedDevices().pipe(
      map(({ records }) => records),
      tap(([device, ...others]) => {
        if (device?.deviceId && !others.length) {
          this.vehicleForm.patchValue({ deviceId: device.deviceId });
        }
      }),
    ),
  );
  protected readonly isLoading = computed(
    () => this.devices.state() === 'loading' && this.models.state() === 'loading',
  );
  protected readonly isSubmitting = this.flap.isSubmitting;

  constructor() {
    this.vehicleForm.patchValue({ vehicleType: 'car' });
    this.devices.ask();
  }

  protected saveVehicle(): void {
    if (this.vehicleForm.invalid) {
      const detail = 'Please fill all the details in vehicle form';
      this.toasts.uiError({ summary: 'Error', detail });
      return;
    }
    const { deviceId, ...values } = this.vehicleForm.getRawValue();
    const mapped = this.store(vehicleOf(values, '')).pipe(
      switchMap((vehicleId) =>
        this.client.updateMapping({ vehicleId, deviceId, mappingStartDate: serverNow() }),
      ),
    );
    this.flap.submit(mapped, () => {
      this.created = undefined;
      this.toasts.uiSuccess({ summary: 'Success', detail: 'Vehicle Created' });
      this.messages.reloadVehicleList();
    });
  }

  /** Yields the vehicle's id. One that exists already is only brought up to date. */
  private store(vehicle: VehicleRecord): Observable<Id> {
    const stored = (vehicleId: Id) => (this.created = { ...vehicle, vehicleId });
    if (!this.created) {
      // It stands in the list from now on, with a device or without.
      return this.messages.adding(
        this.client.addVehicle({ ...vehicle }).pipe(
          map(({ vehicelId }) => vehicelId),
          tap(stored),
        ),
      );
    }
    const { vehicleId = '' } = this.created;
    const changed = { ...vehicle, vehicleId };
    if (JSON.stringify(changed) === JSON.stringify(this.created)) return of(vehicleId);
    return this.client.updateVehicle(changed).pipe(
      map(() => vehicleId),
      tap(stored),
      tap(this.messages.reloadVehicleList),
    );
  }
}
