import { ChangeDetectionStrategy, Component, computed, inject } from '@angular/core';
import { ReactiveFormsModule } from '@angular/forms';
import { type Observable, map, of, switchMap, tap } from 'rxjs';

import { FormBuilderService } from '../../../core/formbuilder';
import type { Id, ServiceError } from '../../../entity';
import { NotificationUtilService, serverNow } from '../../../utils';
import {
  DeviceManagerService,
  VehicleManagerService,
  allRows,
  onStored,
} from '../../backend/services';
import {
  BusyButtonComponent,
  FieldComponent,
  LoadStateComponent,
  RecordSelectComponent,
  flapForm,
  latest,
} from '../../ui-components';
import { VehicleMessageBrokerService } from '../vehicle-message-broker.service';
import { NEW_VEHICLE_FORM, type VehicleValues, valuesOf, vehicleOf } from '../vehicle-form';
import { vehicleModels } from '../vehicle-models';
import { VehicleFieldsComponent } from '../vehicle-fields/vehicle-fields.component';

/** A new vehicle, and what this form has sent of it. */
interface Created {
  vehicleId: Id;
  values: VehicleValues;
}

/** Creates a vehicle and fastens a free device to it: two requests, each of which may fail. */
@Component({
  selector: 'vk-add-vehicle',
  imports: [
    BusyButtonComponent,
    FieldComponent,
    LoadStateComponent,
    ReactiveFormsModule,
    RecordSelectComponent,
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
  /** As long as it has no device. */
  private created?: Created;

  protected readonly vehicleForm = inject(FormBuilderService).build(NEW_VEHICLE_FORM);
  protected readonly models = vehicleModels();
  protected readonly devices = latest(() =>
    this.deviceClient.unmappedDevices().pipe(
      map(({ records }) =>
        records.map(({ deviceId, name, imei }) => ({ deviceId, name: `${name} - ${imei}` })),
      ),
      tap(([device, ...others]) => {
        const chosen = this.vehicleForm.controls.deviceId;
        if (device?.deviceId && !others.length && !chosen.value) chosen.setValue(device.deviceId);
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
    const mapped = this.store(values).pipe(
      switchMap((vehicleId) =>
        this.client.updateMapping({ vehicleId, deviceId, mappingStartDate: serverNow() }),
      ),
      tap({
        // The device may have been taken: by another vehicle or, if nobody knows, by this one.
        error: ({ isOutcomeUnknown }: ServiceError) => isOutcomeUnknown || this.devices.refresh(),
      }),
    );
    this.flap.submit(mapped, () => {
      this.created = undefined;
      this.toasts.uiSuccess({ summary: 'Success', detail: 'Vehicle Created' });
      this.messages.reloadVehicleList();
    });
  }

  /** Yields the vehicle's id. One that exists already is only brought up to date. */
  private store(values: VehicleValues): Observable<Id> {
    const { created } = this;
    if (!created) return this.create(values);
    // It stands in the list since, where others may have removed it.
    return allRows((page) => this.client.fetchVehicleList(page), 'vehicleId').pipe(
      switchMap((vehicles) =>
        vehicles.some(({ vehicleId }) => String(vehicleId) === String(created.vehicleId))
          ? this.update(created, values)
          : this.create(values),
      ),
    );
  }

  private create(values: VehicleValues): Observable<Id> {
    return this.messages.adding(
      this.client.addVehicle(vehicleOf(values, '')).pipe(
        map(({ vehicelId }) => vehicelId),
        tap((vehicleId) => (this.created = { vehicleId, values })),
      ),
    );
  }

  /** What the user has changed since is laid over what is stored by now. */
  private update({ vehicleId, values: before }: Created, values: VehicleValues): Observable<Id> {
    const changes = Object.entries(values).filter(
      ([key, value]) => value !== before[key as keyof VehicleValues],
    );
    if (!changes.length) return of(vehicleId);
    const request = onStored(this.client.fetchOneVehicle(vehicleId), (stored) => {
      const merged = { ...valuesOf(stored), ...Object.fromEntries(changes) } as VehicleValues;
      // A model belongs to its type.
      if (merged.vehicleModel === values.vehicleModel) merged.vehicleType = values.vehicleType;
      const vehicle = vehicleOf(merged, stored.vehicleDescription);
      return this.client.updateVehicle({ ...vehicle, vehicleId });
    });
    return request.pipe(
      map(() => vehicleId),
      tap(() => (this.created = { vehicleId, values })),
      tap(this.messages.reloadVehicleList),
    );
  }
}
