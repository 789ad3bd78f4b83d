import { ChangeDetectionStrategy, Component, computed, inject } from '@angular/core';
import { ReactiveFormsModule } from '@angular/forms';
import { type Observable, catchError, map, of, switchMap, tap, throwError } from 'rxjs';

import { FormBuilderService } from '../../../core/formbuilder';
import type { Id, ServiceError, VehicleRecord } from '../../../entity';
import { NotificationUtilService, serverNow } from '../../../utils';
import { DeviceManagerService, VehicleManagerService, allRows } from '../../backend/services';
import {
  BusyButtonComponent,
  FieldComponent,
  LoadStateComponent,
  RecordSelectComponent,
  flapForm,
  latest,
  storedRecord,
} from '../../ui-components';
import { VehicleMessageBrokerService } from '../vehicle-message-broker.service';
import { NEW_VEHICLE_FORM, type VehicleValues, valuesOf, vehicleOf } from '../vehicle-form';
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

  protected readonly vehicleForm = inject(FormBuilderService).build(NEW_VEHICLE_FORM);
  /** The new vehicle, which may have to wait for its device. */
  private readonly vehicle = storedRecord({
    form: this.vehicleForm,
    read: (vehicleId: Id) => this.client.fetchOneVehicle(vehicleId),
    values: (stored) => ({
      ...valuesOf(stored),
      deviceId: this.vehicleForm.controls.deviceId.value,
    }),
  });
  private createdId?: Id;
  /** What was sent to create it, if no answer brought its id. */
  private unanswered?: VehicleValues;
  /** What the form held when the last try had failed. */
  private tried?: VehicleValues;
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
    const { deviceId } = this.vehicleForm.getRawValue();
    const mapped = this.store().pipe(
      switchMap((vehicleId) =>
        this.client.updateMapping({ vehicleId, deviceId, mappingStartDate: serverNow() }),
      ),
      tap({
        // The device may have been taken: by another vehicle or, if nobody knows, by this one.
        error: ({ isOutcomeUnknown }: ServiceError) => {
          this.tried = this.vehicleForm.getRawValue();
          if (!isOutcomeUnknown) this.devices.refresh();
        },
      }),
    );
    this.flap.submit(mapped, () => {
      // As a page of its own, the form stays open for the next one.
      this.createdId = undefined;
      this.devices.refresh();
      this.toasts.uiSuccess({ summary: 'Success', detail: 'Vehicle Created' });
      this.messages.reloadVehicleList();
    });
  }

  /** Yields the vehicle's id. One that exists already is only brought up to date. */
  private store(): Observable<Id> {
    const { createdId, unanswered } = this;
    if ((!createdId && !unanswered) || this.isNext()) return this.create();
    // It stands in the list since, where others may have removed it.
    const isOwn = ({ vehicleId }: VehicleRecord) => String(vehicleId) === String(createdId);
    return this.find(unanswered ? waitsAs(unanswered) : isOwn).pipe(
      switchMap((found) => {
        if (!found) return this.create();
        return this.update(unanswered ? this.adopt(found.vehicleId!, unanswered) : createdId!);
      }),
    );
  }

  /** Another name or another number is a correction. Whoever writes both means the next vehicle. */
  private isNext(): boolean {
    const { vehicleDisplayName, vehicleNumber } = this.vehicleForm.getRawValue();
    return (
      vehicleDisplayName !== this.tried?.vehicleDisplayName &&
      vehicleNumber !== this.tried?.vehicleNumber
    );
  }

  private create(): Observable<Id> {
    this.createdId = this.unanswered = undefined;
    const sent = this.vehicleForm.getRawValue();
    const created = this.client.addVehicle(vehicleOf(sent, '')).pipe(
      map(({ vehicelId }) => this.adopt(vehicelId, sent)),
      catchError((error: ServiceError) => {
        const failed = throwError(() => error);
        if (error.isOutcomeUnknown) {
          this.unanswered = sent;
          return failed;
        }
        // It may have been left without a device, and its user is back.
        return this.find(waitsAs(sent)).pipe(
          catchError(() => failed),
          switchMap((found) => (found ? of(this.adopt(found.vehicleId!, sent)) : failed)),
        );
      }),
    );
    return this.messages.adding(created);
  }

  private find(isSought: (vehicle: VehicleRecord) => boolean) {
    return allRows((page) => this.client.fetchVehicleList(page), 'vehicleId').pipe(
      map((vehicles) => vehicles.find(isSought)),
    );
  }

  private adopt(vehicleId: Id, sent: VehicleValues): Id {
    this.createdId = vehicleId;
    this.unanswered = undefined;
    this.vehicle.adopt(vehicleId, sent);
    return vehicleId;
  }

  private update(vehicleId: Id): Observable<Id> {
    const request = this.vehicle.change('vehicle', (values, { vehicleDescription }) =>
      this.client.updateVehicle({ ...vehicleOf(values, vehicleDescription), vehicleId }),
    );
    return request.pipe(
      map(() => vehicleId),
      tap(this.messages.reloadVehicleList),
    );
  }
}

/** Whether a vehicle has this name and number, and no device. Else it was there before. */
const waitsAs = (sent: VehicleValues) => (vehicle: VehicleRecord) =>
  !vehicle.deviceId &&
  vehicle.vehicleNumber === sent.vehicleNumber &&
  vehicle.vehicleDisplayName === sent.vehicleDisplayName;
