import { ChangeDetectionStrategy, Component, DestroyRef, inject, input } from '@angular/core';
import { ReactiveFormsModule } from '@angular/forms';
import { tap } from 'rxjs';

import type { FormOf } from '../../../core/formbuilder';
import type { Id, ServiceError, VehicleRecord } from '../../../entity';
import { NotificationUtilService } from '../../../utils';
import { StateDataResolverService } from '../../../utils/view-state';
import { VehicleManagerService } from '../../backend/services';
import {
  BusyButtonComponent,
  ConfirmDialogService,
  type Latest,
  type StoredRecord,
  submission,
} from '../../ui-components';
import { VehicleMessageBrokerService } from '../vehicle-message-broker.service';
import { type VehicleValues, vehicleOf } from '../vehicle-form';
import type { VehicleModels } from '../vehicle-models';
import { VehicleFieldsComponent } from '../vehicle-fields/vehicle-fields.component';

/** The card with which a vehicle is renamed, or removed. */
@Component({
  selector: 'vk-vehicle-details',
  imports: [BusyButtonComponent, ReactiveFormsModule, VehicleFieldsComponent],
  template: `
    @let form = vehicleForm();
    <form novalidate [formGroup]="form" (ngSubmit)="updateVehicleDetails()">
      <vk-vehicle-fields [form]="form" [models]="models()" />
      <div class="buttons">
        <button
          type="submit"
          class="btn btn-sm btn-primary"
          [vkBusy]="isSubmitting()"
          [disabled]="form.invalid || form.pristine"
        >
          Update
        </button>
        <button type="button" class="btn btn-sm btn-danger" (click)="removeVehicle()">
          <i class="fa fa-trash" aria-hidden="true"></i> Delete
        </button>
      </div>
    </form>
  `,
  styles: `
    form {
      display: grid;
      // Two to a row at most.
      grid-template-columns: repeat(auto-fit, minmax(max(13rem, 34%), 1fr));
      column-gap: 1rem;
    }

    .buttons {
      display: flex;
      grid-column: 1 / -1;
      justify-content: space-between;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class VehicleDetailsComponent {
  private readonly client = inject(VehicleManagerService);
  private readonly messages = inject(VehicleMessageBrokerService);
  private readonly toasts = inject(NotificationUtilService);
  private readonly dialogs = inject(ConfirmDialogService);
  private readonly views = inject(StateDataResolverService);
  private readonly destroyRef = inject(DestroyRef);
  private readonly sending = submission();

  readonly stored = input.required<StoredRecord<Id, VehicleRecord, VehicleValues>>();
  /** Filled already. */
  readonly vehicleForm = input.required<FormOf<VehicleValues>>();
  readonly models = input.required<Latest<void, VehicleModels>>();

  protected readonly isSubmitting = this.sending.isSubmitting;

  protected updateVehicleDetails(): void {
    if (this.vehicleForm().invalid) {
      const detail = 'Please fill all the details of the form.';
      this.toasts.uiError({ summary: 'Error', detail });
      return;
    }
    const request = this.stored().change('vehicle', (values, { vehicleId, vehicleDescription }) =>
      this.client.updateVehicle({ ...vehicleOf(values, vehicleDescription), vehicleId }),
    );
    this.sending.submit(request, () => {
      this.messages.reloadVehicleList();
      this.toasts.uiSuccess({ summary: 'Success', detail: 'Vehicle updated successfully' });
    });
  }

  protected removeVehicle(): void {
    this.dialogs.confirm({
      content: 'You will not be able to track this vehicle anymore. Click Yes to remove vehicle.',
      style: 'danger',
      run: () =>
        this.client.removeVehicle(this.stored().value()!.vehicleId!).pipe(
          tap({
            next: () => this.leave(),
            // It may have gone. A refresh would keep the old answer.
            error: ({ isOutcomeUnknown }: ServiceError) => {
              const stored = this.stored();
              const missing = () => stored.isOld() && stored.retry();
              if (isOutcomeUnknown) stored.refresh().subscribe({ complete: missing });
            },
          }),
        ),
    });
  }

  private leave(): void {
    this.messages.reloadVehicleList();
    this.toasts.uiInfo({ summary: 'Alert', detail: 'Vehicle removed' });
    // The user may have gone elsewhere meanwhile.
    if (!this.destroyRef.destroyed) this.views.gotoState('vehicles', null);
  }
}
