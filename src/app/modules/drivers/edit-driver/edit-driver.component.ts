/*
 * Loads a stored driver into the shared driver form and sends the changes back. The id comes from
 * the message service and goes to stored.ask; until stored.value() is set, the template shows the
 * no-record view instead of the form. The form's submitted event leads to saveDriver, which builds
 * the update from the form values and the stored driver's id.
 */
import { ChangeDetectionStrategy, Component, inject } from '@angular/core';

import { FormBuilderService } from '../../../core/formbuilder';
import type { Id } from '../../../entity';
import { NotificationUtilService } from '../../../utils';
import { DriverManagerService, reasonOf } from '../../backend/services';
import { NoRecordComponent, splitPhone, storedRecord, submission } from '../../ui-components';
import { DRIVER_FORM, DriverFormComponent } from '../driver-form.component';
import { DriverMessageBrokerService } from '../driver-message-broker.service';

@Component({
  selector: 'vk-edit-driver',
  imports: [DriverFormComponent, NoRecordComponent],
  template: `
    <h2>Edit Driver Details</h2>
    <hr />
    @if (stored.value()) {
      <vk-driver-form
        keepsCard
        button="Update"
        [form]="driver"
        [isSubmitting]="sending.isSubmitting()"
        (submitted)="saveDriver()"
      />
    } @else {
      <vk-no-record [of]="stored" />
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class EditDriverComponent {
  private readonly client = inject(DriverManagerService);
  private readonly messages = inject(DriverMessageBrokerService);
  private readonly toasts = inject(NotificationUtilService);

  protected readonly sending = submission();
  protected readonly driver = inject(FormBuilderService).build(DRIVER_FORM);
  /**
   * Reads this.driver at once, so the form has to be built above it.
   */
  protected readonly stored = storedRecord({
    form: this.driver,
    read: (driverId: Id) => this.client.fetchOne(driverId),
    // The record calls the number mobile and the form calls it mobileNumber; saving maps it back.
    values: ({ name, rfid, mobile }) => ({ name, rfid, mobileNumber: mobile }),
  });

  constructor() {
    this.messages.getEditDriver().subscribe((driverId) => this.stored.ask(driverId));
  }

  protected saveDriver(): void {
    if (this.driver.invalid) throw 'Please fill all the required fields';
    this.sending.submit(
      this.stored.change('driver', ({ name, rfid, mobileNumber }, { driverId }) => {
        // "+91-12345" is sent as mobile "12345" with the whole number unchanged. A bare "12345"
        // has no code, so the whole number becomes "+91-12345". The code is tested before the
        // prefix is added, or a number could get two.
        const { code, digits: mobile } = splitPhone(mobileNumber);
        // An update stores the digits alone, and the next one finds no code.
        const whole = code ? mobileNumber : `+91-${mobileNumber}`;
        return this.client.updateDevice({ name, mobile, rfid, driverId, mobileNumber: whole });
      }),
      () => {
        this.toasts.uiSuccess({ summary: 'Success', detail: 'Driver updated successfully' });
      },
      (error) => {
        this.toasts.uiInfo({ summary: 'Alert', detail: reasonOf(error) });
      },
    );
  }
}
