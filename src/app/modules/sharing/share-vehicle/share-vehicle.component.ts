/*
 * Turns a chosen vehicle and a period into a link and shows that link to the user. The vehicle's
 * id arrives through `SharingMessageService`; it is kept for sending and also used to load the
 * vehicle for the view. On sending, the vehicle is fetched afresh, its device is asked for a link,
 * and the outcome goes to a dialog or, if the form is no longer shown, to a toast.
 */
import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { ReactiveFormsModule } from '@angular/forms';
import { map } from 'rxjs';

import type { Id, VehicleRecord } from '../../../entity';
import { NotificationUtilService, copyText, today } from '../../../utils';
import {
  DeviceManagerService,
  VehicleManagerService,
  onStored,
  refused,
} from '../../backend/services';
import {
  BusyButtonComponent,
  ConfirmDialogService,
  DateFieldComponent,
  type DialogAction,
  LoadStateComponent,
  latest,
  submission,
} from '../../ui-components';
import { SharingFormService } from '../sharing-form.service';
import { SharingMessageService } from '../sharing-message.service';

/** Makes a link with which anybody can see a vehicle for some time. */
@Component({
  selector: 'vk-share-vehicle',
  imports: [BusyButtonComponent, DateFieldComponent, LoadStateComponent, ReactiveFormsModule],
  templateUrl: './share-vehicle.component.html',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ShareVehicleComponent {
  private readonly devices = inject(DeviceManagerService);
  private readonly vehicles = inject(VehicleManagerService);
  private readonly dialogs = inject(ConfirmDialogService);
  private readonly toasts = inject(NotificationUtilService);
  private readonly sending = submission();

  protected readonly minFromDate = today();
  /**
   * With `requireSync` the form must be there on subscribing, or `toSignal` throws; in return the
   * signal is never undefined.
   */
  protected readonly sharingForm = toSignal(inject(SharingFormService).getSharingForm(), {
    requireSync: true,
  });
  private vehicleId: Id | null = null;
  protected readonly vehicle = latest((vehicleId: Id) => this.vehicles.fetchOneVehicle(vehicleId));
  protected readonly nameOf = nameOf;
  protected readonly isSubmitting = this.sending.isSubmitting;

  constructor() {
    inject(SharingMessageService)
      .getVehicle()
      .subscribe((vehicleId) => {
        // A null is stored too: it makes `shareCar` return early, while the vehicle loaded before
        // is left as it is.
        this.vehicleId = vehicleId;
        if (vehicleId) this.vehicle.ask(vehicleId);
      });
  }

  protected shareCar(): void {
    const { from, to } = this.sharingForm().value;
    // The checks on both dates and the id also narrow their types for the lines below.
    if (this.sharingForm().invalid || !from || !to || !this.vehicleId) return;
    // Milliseconds since 1970 in UTC, whatever the user's time zone: one day after that start is
    // 86400000.
    const period = { startDate: from.getTime(), endDate: to.getTime() };
    // Its device may be another one since the form was opened.
    const request = onStored(this.vehicles.fetchOneVehicle(this.vehicleId), (vehicle) =>
      vehicle.deviceId
        ? this.devices
            .getSharingLink(vehicle.deviceId, period)
            .pipe(map((link) => ({ link, name: nameOf(vehicle) })))
        : refused('There is no device attached to this vehicle'),
    );
    this.sending.submit(request, ({ link, name }, isShown) => {
      if (isShown) return this.showLink(link, name);
      // A dialog would lie over what the user does by now.
      this.toasts.uiSuccess({ summary: 'Share your vehicle', detail: `${name}: ${link}` });
    });
  }

  private showLink(link: string, name: string): void {
    const copy: DialogAction = {
      label: 'Copy link',
      style: 'primary',
      staysOpen: true,
      // The click itself must lead to `copyText`, since browsers allow the copy command only
      // during a user's action. The new label is set on the same object that is listed in
      // `actions`, and `staysOpen` keeps the dialog there to show it.
      run: () => {
        copyText(link);
        copy.label = 'Copied';
      },
    };
    this.dialogs.open({
      title: 'Share your vehicle',
      content: `${name}\nUse this link to share your vehicle with your friends\n\n${link}`,
      actions: [{ label: 'Ok', style: 'success' }, copy],
    });
  }
}

/**
 * A missing part stays blank but the brackets remain: the name "Van" without a number gives "Van
 * ()".
 */
function nameOf({ vehicleDisplayName, vehicleNumber }: VehicleRecord): string {
  return `${vehicleDisplayName ?? ''} (${vehicleNumber ?? ''})`;
}
