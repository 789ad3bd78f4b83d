/*
 * Defines three tabs that differ only in the order they place. Each hands the shared vehicle
 * picker one object with the kind of receiver, the wording and the request to make. The picker
 * collects users and vehicles and calls send with them, so a new kind of hand-over needs no change
 * to its sending.
 */
import { ChangeDetectionStrategy, Component } from '@angular/core';

import type { HandOver } from './hand-over';
import { VehiclePickerComponent } from './vehicle-picker.component';

/** Vehicles of one user are shown to others too. */
@Component({
  selector: 'vk-share-vehicles',
  imports: [VehiclePickerComponent],
  template: '<vk-vehicle-picker [handOver]="share" />',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ShareVehiclesComponent {
  protected readonly share: HandOver = {
    to: 'many',
    button: 'Share',
    verb: 'share',
    done: 'shared',
    send: (client, { fromUserId, toUsers, vehicleIds }) =>
      client.shareVehicles({ fromUserId, toUserIds: toUsers, vehicleIds }),
  };
}

/** Vehicles of one user become another's. */
@Component({
  selector: 'vk-transfer-device',
  imports: [VehiclePickerComponent],
  template: '<vk-vehicle-picker [handOver]="transfer" />',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class TransferDeviceComponent {
  protected readonly transfer: HandOver = {
    to: 'one',
    button: 'Transfer',
    verb: 'transfer',
    done: 'transfered',
    // An order carries its receivers as a list even when there is just one, so the first is taken:
    // ['42'] becomes '42'.
    send: (client, { fromUserId, toUsers, vehicleIds }) =>
      client.shiftVehicles({ fromUserId, toUserId: String(toUsers[0]), vehicleIds }),
  };
}

/** Vehicles that a user was shown are taken away again. */
@Component({
  selector: 'vk-unshare-vehicles',
  imports: [VehiclePickerComponent],
  template: '<vk-vehicle-picker [handOver]="unshare" />',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class UnShareVehiclesComponent {
  protected readonly unshare: HandOver = {
    to: 'nobody',
    button: 'UnShare',
    verb: 'unshare',
    done: 'unshared',
    // The receivers in the order are left out, since nobody gets these vehicles.
    send: (client, { fromUserId, vehicleIds }) =>
      client.unshareVehicles({ fromUserId, vehicleIds }),
  };
}
