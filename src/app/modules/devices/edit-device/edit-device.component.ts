/*
 * Loads one stored device into a form and sends the edited values back. An id from the message
 * broker goes to stored.ask, the record read for it passes through valuesOf, and the template
 * shows the form once stored.value() is set. On submit, saveDevice joins the form values with the
 * record's id and extra data and hands the update to the flap, whose state drives the busy button.
 */
import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { ReactiveFormsModule } from '@angular/forms';

import { FormBuilderService } from '../../../core/formbuilder';
import type { DeviceRecord, Id } from '../../../entity';
import { NotificationUtilService, serverNow } from '../../../utils';
import { DeviceManagerService, reasonOf } from '../../backend/services';
import {
  BusyButtonComponent,
  NoRecordComponent,
  flapForm,
  splitPhone,
  storedRecord,
} from '../../ui-components';
import { DEVICE_FORM, type DeviceValues } from '../device-form';
import { partnerIn } from '../device-keys';
import { DeviceMessageBrokerService } from '../device-message-broker.service';
import { DeviceFieldsComponent } from '../device-fields/device-fields.component';

@Component({
  selector: 'vk-edit-device',
  imports: [BusyButtonComponent, DeviceFieldsComponent, NoRecordComponent, ReactiveFormsModule],
  template: `
    <h1 class="h2">Edit Device Details</h1>
    <hr />
    @if (stored.value()) {
      <form novalidate [formGroup]="device" (ngSubmit)="saveDevice()">
        <vk-device-fields [form]="device" [order]="order" />
        <button
          type="submit"
          class="btn btn-primary"
          [vkBusy]="isSubmitting()"
          [disabled]="device.invalid || device.pristine"
        >
          Update
        </button>
      </form>
    } @else {
      <vk-no-record [of]="stored" />
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class EditDeviceComponent {
  private readonly client = inject(DeviceManagerService);
  private readonly messages = inject(DeviceMessageBrokerService);
  private readonly toasts = inject(NotificationUtilService);
  private readonly flap = flapForm();

  /**
   * Must stand above stored, whose initialiser reads this.device at once; fields are initialised
   * from top to bottom.
   */
  protected readonly device = inject(FormBuilderService).build(DEVICE_FORM);
  protected readonly stored = storedRecord({
    form: this.device,
    read: (deviceId: Id) => this.client.fetchOne(deviceId),
    values: valuesOf,
  });
  protected readonly isSubmitting = this.flap.isSubmitting;
  protected readonly order: readonly (keyof DeviceValues)[] = [
    'name',
    'equipmentType',
    'model',
    'vendorName',
    'imei',
    'simNumber',
    'mobileNumber',
    'postLastLocation',
    'installationDate',
    'description',
  ];

  constructor() {
    const { equipmentType, model } = this.device.controls;
    // Angular leaves a disabled control out of the group's validity, so an empty model can't block
    // saving a 'mobile'. Values set by code arrive here as well, unless they are set without
    // emitting.
    equipmentType.valueChanges.subscribe((type) => {
      // A phone speaks none.
      if (type === 'mobile') model.disable();
      else model.enable();
      model.setValue('');
    });
    // Subscribed last, so the listener above is in place before a record can fill the form.
    this.messages.getEditDevice().subscribe((deviceId) => this.stored.ask(deviceId));
  }

  protected saveDevice(): void {
    if (this.device.invalid) throw 'Please fill all the required fields';
    this.flap.submit(
      this.stored.change('device', (values, { deviceId, metaData }) => {
        // The id and metaData come from the callback's second argument, as the form has no fields
        // for them. The date goes out in epoch milliseconds: one second after the epoch is sent as
        // 1000.
        const device = {
          name: values.name,
          description: values.description,
          equipmentType: values.equipmentType,
          model: values.model,
          vendorName: values.vendorName,
          simNumber: values.simNumber,
          code: splitPhone(values.mobileNumber).code,
          mobileNumber: values.mobileNumber,
          imei: values.imei,
          installationDate: (values.installationDate as Date).getTime(),
          postLastLocation: values.postLastLocation,
          deviceId,
          status: 'A',
          metaData,
        };
        return this.client.updateDevice(device);
      }),
      () => {
        this.toasts.uiSuccess({ summary: 'Success', detail: 'Device updated successfully' });
      },
      (error) => {
        this.toasts.uiInfo({ summary: 'Alert', detail: reasonOf(error) });
      },
    );
  }
}

/** None for a record whose extra data can't be read: saving would lose them. */
function valuesOf(device: DeviceRecord): Partial<DeviceValues> | null {
  try {
    // Accepts milliseconds as a number or as text, and date text: "1000" becomes 1000, while
    // "2024-01-05" gives NaN and is parsed as it stands. Null and undefined fall through to
    // serverNow(), but an empty string doesn't, and ends as an invalid date.
    const installed = new Date(
      Number(device.installationDate) || (device.installationDate ?? serverNow()),
    );
    // The spread has to come first, so that the three values below it replace those of the record.
    return {
      ...device,
      model: device.equipmentType === 'mobile' ? '' : device.model,
      // One that can't be read is asked for.
      installationDate: Number.isNaN(installed.getTime()) ? null : installed,
      postLastLocation: partnerIn(device.metaData),
    };
  } catch {
    return null;
  }
}
