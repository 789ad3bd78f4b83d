import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { ReactiveFormsModule } from '@angular/forms';

import { FormBuilderService } from '../../../core/formbuilder';
import type { Id } from '../../../entity';
import { NotificationUtilService } from '../../../utils';
import { DriverManagerService, reasonOf } from '../../backend/services';
import {
  BusyButtonComponent,
  FieldComponent,
  NoRecordComponent,
  PhoneFieldComponent,
  splitPhone,
  storedRecord,
  submission,
} from '../../ui-components';
import { DRIVER_FORM } from '../driver-form';
import { DriverMessageBrokerService } from '../driver-message-broker.service';

@Component({
  selector: 'vk-edit-driver',
  imports: [
    BusyButtonComponent,
    FieldComponent,
    NoRecordComponent,
    PhoneFieldComponent,
    ReactiveFormsModule,
  ],
  templateUrl: './edit-driver.component.html',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class EditDriverComponent {
  private readonly client = inject(DriverManagerService);
  private readonly messages = inject(DriverMessageBrokerService);
  private readonly toasts = inject(NotificationUtilService);
  private readonly sending = submission();

  protected readonly driver = inject(FormBuilderService).build(DRIVER_FORM);
  protected readonly stored = storedRecord({
    form: this.driver,
    read: (driverId: Id) => this.client.fetchOne(driverId),
    values: ({ name, rfid, mobile }) => ({ name, rfid, mobileNumber: mobile }),
  });
  protected readonly isSubmitting = this.sending.isSubmitting;

  constructor() {
    this.messages.getEditDriver().subscribe((driverId) => this.stored.ask(driverId));
  }

  protected saveDriver(): void {
    if (this.driver.invalid) throw 'Please fill all the required fields';
    this.sending.submit(
      this.stored.change(({ name, rfid, mobileNumber }, { driverId }) => {
        const mobile = splitPhone(mobileNumber).digits;
        return this.client.updateDevice({ name, mobile, rfid, driverId, mobileNumber });
      }),
      () => {
        this.messages.edited();
        this.toasts.uiSuccess({ summary: 'Success', detail: 'Driver updated successfully' });
      },
      (error) => {
        this.messages.edited();
        this.toasts.uiInfo({ summary: 'Alert', detail: reasonOf(error) });
      },
    );
  }
}
