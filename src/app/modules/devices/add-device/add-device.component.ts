/*
 * Shows the form for a new device and sends what was entered. The controls and their rules come
 * from DEVICE_FORM, and the shared fields component draws them. `saveDevice` turns the values into
 * a record and passes the request through the broker's `adding`, so that the device list can hear
 * of it, and on to the flap, which tracks the submission.
 */
import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { ReactiveFormsModule } from '@angular/forms';

import { FormBuilderService } from '../../../core/formbuilder';
import { NotificationUtilService, serverNow } from '../../../utils';
import { DeviceManagerService } from '../../backend/services';
import { BusyButtonComponent, flapForm } from '../../ui-components';
import { DEVICE_FORM, type DeviceValues } from '../device-form';
import { DeviceMessageBrokerService } from '../device-message-broker.service';
import { DeviceFieldsComponent } from '../device-fields/device-fields.component';

@Component({
  selector: 'vk-add-device',
  imports: [BusyButtonComponent, DeviceFieldsComponent, ReactiveFormsModule],
  template: `
    <h2>Add Device</h2>
    <hr />
    <form novalidate [formGroup]="device" (ngSubmit)="saveDevice()">
      <vk-device-fields [form]="device" [order]="order" />
      <button
        type="submit"
        class="btn btn-primary"
        [vkBusy]="isSubmitting()"
        [disabled]="device.invalid"
      >
        Add Device
      </button>
    </form>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class AddDeviceComponent {
  private readonly client = inject(DeviceManagerService);
  private readonly messages = inject(DeviceMessageBrokerService);
  private readonly toasts = inject(NotificationUtilService);
  private readonly flap = flapForm();

  protected readonly device = inject(FormBuilderService).build(DEVICE_FORM);
  protected readonly isSubmitting = this.flap.isSubmitting;
  /**
   * The order for display. That of the controls is set apart from it, in DEVICE_FORM, where the
   * type has to precede the protocol.
   */
  protected readonly order: readonly (keyof DeviceValues)[] = [
    'name',
    'imei',
    'equipmentType',
    'model',
    'vendorName',
    'simNumber',
    'mobileNumber',
    'installationDate',
    'postLastLocation',
    'description',
  ];

  constructor() {
    // `patchValue` touches these two controls alone; the others stay as they were built.
    this.device.patchValue({ equipmentType: 'device', installationDate: new Date(serverNow()) });
  }

  protected saveDevice(): void {
    // Angular emits `ngSubmit` for an invalid form too, so the disabled button isn't the only
    // guard. The check also backs the cast below: the date is required, hence not null here.
    if (this.device.invalid) throw 'Please fill all the required fields';
    // Unlike `value`, this includes disabled controls, so the record has a `model` even where the
    // protocol is disabled.
    const values = this.device.getRawValue();
    // The names differ in one place: `installationDate` travels as `from`, in milliseconds since
    // 1970. `status` has no control and is the same for each new device.
    const device = {
      name: values.name,
      description: values.description,
      imei: values.imei,
      equipmentType: values.equipmentType,
      model: values.model,
      vendorName: values.vendorName,
      simNumber: values.simNumber,
      mobileNumber: values.mobileNumber,
      from: (values.installationDate as Date).getTime(),
      postLastLocation: values.postLastLocation,
      status: 'A',
    };
    this.flap.submit(this.messages.adding(this.client.saveDevice(device)), () =>
      this.toasts.uiSuccess({ summary: 'Success', detail: 'Device added successfully' }),
    );
  }
}
