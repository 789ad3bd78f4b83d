/*
 * Lists the devices in pages, each with options to edit and remove it. The constructor asks for
 * the first page, puts 'Add' into the toolbar and starts the list anew whenever the broker reports
 * an addition. To edit, the device's id is left with the broker and the edit flap is opened; a
 * removal goes through a confirmation and then reloads the list.
 */
import { ChangeDetectionStrategy, Component, inject } from '@angular/core';

import type { DeviceRecord } from '../../../entity';
import { ApplicationLayoutService } from '../../../utils';
import { DeviceManagerService } from '../../backend/services';
import { ToolbarUtil } from '../../common/services/toolbar-util';
import { ConfirmDialogService } from '../../ui-components/confirm-dialog/confirm-dialog.service';
import type { Column } from '../../ui-components/data-table/column';
import { DataTableComponent } from '../../ui-components/data-table/data-table.component';
import { pagedList } from '../../ui-components/paged-list/paged-list';
import { PagedListComponent } from '../../ui-components/paged-list/paged-list.component';
import { emptyToDash } from '../../ui-components/pipes/empty-to-dash.pipe';
import { timeText } from '../../ui-components/pipes/time-text';
import { ALL_PROTOCOLS, DEVICE_TYPES, SIM_VENDORS, wordFor } from '../device-keys';
import { DeviceMessageBrokerService } from '../device-message-broker.service';

@Component({
  selector: 'app-device-list',
  imports: [DataTableComponent, PagedListComponent],
  templateUrl: './device-list.component.html',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class DeviceListComponent {
  private readonly client = inject(DeviceManagerService);
  private readonly messages = inject(DeviceMessageBrokerService);
  private readonly layout = inject(ApplicationLayoutService);
  private readonly dialogs = inject(ConfirmDialogService);

  /**
   * Keys are shown through `wordFor`, so one without a word appears as it is. The protocol is
   * looked up in ALL_PROTOCOLS and not in PROTOCOLS: forms don't offer 'meitrack', but a record
   * that has it still reads 'MeiTrac'.
   */
  protected readonly columns: Column<DeviceRecord>[] = [
    { header: 'Device Name', text: ({ name }) => name },
    { header: 'IMEI Number', text: ({ imei }) => imei },
    { header: 'Device Type', text: ({ equipmentType }) => wordFor(DEVICE_TYPES, equipmentType) },
    { header: 'Protocol', text: ({ model }) => wordFor(ALL_PROTOCOLS, model) },
    { header: 'SIM Vendor Name', text: ({ vendorName }) => wordFor(SIM_VENDORS, vendorName) },
    { header: 'SIM Number', text: ({ simNumber }) => simNumber },
    { header: 'Mobile Number', text: ({ mobileNumber }) => mobileNumber },
    {
      header: 'Installation Date',
      text: (device) => emptyToDash(timeText(device.installationDate, 'MMM,dd yyyy')),
    },
    { header: 'Description', text: ({ description }) => description },
    {
      header: 'Options',
      align: 'end',
      // Arrow functions keep `this` bound to the list when the table calls them later.
      edit: (device) => this.editDevice(device),
      remove: (device) => this.removeDevice(device),
      idOf: ({ deviceId }) => deviceId,
      nameOf: ({ name }) => name,
    },
  ];
  protected readonly devices = pagedList(
    (request) => this.client.fetchDeviceList(request),
    this.messages,
  );

  constructor() {
    // The subscription to additions follows below; this call fetches what is there already.
    this.devices.getPage();
    inject(ToolbarUtil).addItem({
      label: 'Add',
      icon: 'fa-plus-circle',
      type: 'flap',
      link: 'AddDeviceComponent',
    });
    // An addition starts the list over, whereas a removal only refreshes it.
    this.messages.onAdded(() => this.devices.beginAnew());
  }

  private editDevice({ deviceId }: DeviceRecord): void {
    // The id must be with the broker before the flap opens, since the edit form takes it while it
    // is being built. Without an id the form says 'No Data' and asks for nothing.
    this.messages.setEditDevice(deviceId!);
    this.layout.openFlap('EditDeviceComponent');
  }

  private removeDevice({ deviceId }: DeviceRecord): void {
    this.dialogs.confirmRemoval({
      content:
        'This device may have been attached with a vehicle. You will not be able to track it anymore. Click Yes to remove device.',
      cancel: 'cancel',
      // Passed as functions, so that building the dialog's options neither removes the device nor
      // reloads the list.
      remove: () => this.client.removeDevice(deviceId!),
      reload: () => this.devices.refresh(),
      removed: 'Device removed',
    });
  }
}
