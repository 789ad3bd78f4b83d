/*
 * Shows the shared driver form for a new driver and stores what was entered. The form emits
 * submitted, saveDriver builds the record and passes the request to the flap, and the flap's busy
 * state flows back into the form.
 */
import { ChangeDetectionStrategy, Component, inject } from '@angular/core';

import { FormBuilderService } from '../../../core/formbuilder';
import { NotificationUtilService } from '../../../utils';
import { DriverManagerService } from '../../backend/services';
import { flapForm } from '../../ui-components';
import { DRIVER_FORM, DriverFormComponent } from '../driver-form.component';
import { DriverMessageBrokerService } from '../driver-message-broker.service';

@Component({
  selector: 'vk-add-driver',
  imports: [DriverFormComponent],
  template: `
    <h2>Add Driver</h2>
    <hr />
    <vk-driver-form
      button="Add Driver"
      [form]="driver"
      [isSubmitting]="flap.isSubmitting()"
      (submitted)="saveDriver()"
    />
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class AddDriverComponent {
  private readonly client = inject(DriverManagerService);
  private readonly messages = inject(DriverMessageBrokerService);
  private readonly toasts = inject(NotificationUtilService);

  protected readonly flap = flapForm();
  protected readonly driver = inject(FormBuilderService).build(DRIVER_FORM);

  protected saveDriver(): void {
    if (this.driver.invalid) throw 'Please fill all the required fields';
    // getRawValue also includes disabled controls, which value would leave out. The status is
    // added here because the form has no field for it.
    const driver = { ...this.driver.getRawValue(), status: 'A' };
    // Goes through the same message service on which the driver list registers its restart with
    // onAdded.
    this.flap.submit(this.messages.adding(this.client.saveDriver(driver)), () =>
      this.toasts.uiSuccess({ summary: 'Success', detail: 'Driver added successfully' }),
    );
  }
}
