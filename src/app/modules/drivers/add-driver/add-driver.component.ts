import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { ReactiveFormsModule } from '@angular/forms';

import { FormBuilderService } from '../../../core/formbuilder';
import { NotificationUtilService } from '../../../utils';
import { DriverManagerService } from '../../backend/services';
import {
  BusyButtonComponent,
  FieldComponent,
  PhoneFieldComponent,
  flapForm,
} from '../../ui-components';
import { DRIVER_FORM } from '../driver-form';
import { DriverMessageBrokerService } from '../driver-message-broker.service';

@Component({
  selector: 'vk-add-driver',
  imports: [BusyButtonComponent, FieldComponent, PhoneFieldComponent, ReactiveFormsModule],
  templateUrl: './add-driver.component.html',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class AddDriverComponent {
  private readonly client = inject(DriverManagerService);
  private readonly messages = inject(DriverMessageBrokerService);
  private readonly toasts = inject(NotificationUtilService);
  private readonly flap = flapForm();

  protected readonly driver = inject(FormBuilderService).build(DRIVER_FORM);
  protected readonly isSubmitting = this.flap.isSubmitting;

  protected saveDriver(): void {
    if (this.driver.invalid) throw 'Please fill all the required fields';
    const driver = { ...this.driver.getRawValue(), status: 'A' };
    this.flap.submit(this.messages.adding(this.client.saveDriver(driver)), () =>
      this.toasts.uiSuccess({ summary: 'Success', detail: 'Driver added successfully' }),
    );
  }
}
