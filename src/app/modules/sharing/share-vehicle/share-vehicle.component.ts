import { ChangeDetectionStrategy, Component, computed, inject } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { ReactiveFormsModule } from '@angular/forms';

import { copyText, today } from '../../../utils';
import { DeviceManagerService } from '../../backend/services';
import {
  BusyButtonComponent,
  ConfirmDialogService,
  DateFieldComponent,
  type DialogAction,
  submission,
} from '../../ui-components';
import { SharingFormService } from '../sharing-form.service';
import { SharingMessageService } from '../sharing-message.service';

/** Makes a link with which anybody can see a vehicle for some time. */
@Component({
  selector: 'vk-share-vehicle',
  imports: [BusyButtonComponent, DateFieldComponent, ReactiveFormsModule],
  templateUrl: './share-vehicle.component.html',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ShareVehicleComponent {
  private readonly devices = inject(DeviceManagerService);
  private readonly dialogs = inject(ConfirmDialogService);
  private readonly sending = submission();

  protected readonly minFromDate = today();
  protected readonly sharingForm = toSignal(inject(SharingFormService).getSharingForm(), {
    requireSync: true,
  });
  protected readonly vehicle = toSignal(inject(SharingMessageService).getVehicle());
  protected readonly name = computed(() => {
    const { vehicleDisplayName, vehicleNumber } = this.vehicle() ?? {};
    return `${vehicleDisplayName ?? ''} (${vehicleNumber ?? ''})`;
  });
  protected readonly isSubmitting = this.sending.isSubmitting;

  protected shareCar(): void {
    const { from, to } = this.sharingForm().value;
    const deviceId = this.vehicle()?.deviceId;
    if (this.sharingForm().invalid || !from || !to || !deviceId) return;
    const period = { startDate: from.getTime(), endDate: to.getTime() };
    this.sending.submit(this.devices.getSharingLink(deviceId, period), (link, isShown) => {
      // Later it would lie over the form of another vehicle.
      if (isShown) this.showLink(link);
    });
  }

  private showLink(link: string): void {
    const copy: DialogAction = {
      label: 'Copy link',
      style: 'primary',
      staysOpen: true,
      run: () => {
        copyText(link);
        copy.label = 'Copied';
      },
    };
    this.dialogs.open({
      title: 'Share your vehicle',
      content: `${this.name()}\nUse this link to share your vehicle with your friends\n\n${link}`,
      actions: [{ label: 'Ok', style: 'success' }, copy],
    });
  }
}
