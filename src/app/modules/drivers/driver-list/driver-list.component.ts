/*
 * Shows the drivers page by page and starts adding, editing and removing them. The constructor
 * asks for the first page, puts an "Add" button in the toolbar and registers for additions.
 * Editing hands an id to the message service and opens the edit form in the flap; removal goes
 * through a confirmation dialog.
 */
import { ChangeDetectionStrategy, Component, inject } from '@angular/core';

import type { Driver } from '../../../entity';
import { ApplicationLayoutService } from '../../../utils';
import { DriverManagerService } from '../../backend/services';
import { toolbarButton } from '../../common/services/toolbar-button';
import { ConfirmDialogService } from '../../ui-components/confirm-dialog/confirm-dialog.service';
import type { Column } from '../../ui-components/data-table/column';
import { DataTableComponent } from '../../ui-components/data-table/data-table.component';
import { pagedList } from '../../ui-components/paged-list/paged-list';
import { PagedListComponent } from '../../ui-components/paged-list/paged-list.component';
import { DriverMessageBrokerService } from '../driver-message-broker.service';

@Component({
  selector: 'app-driver-list',
  imports: [DataTableComponent, PagedListComponent],
  templateUrl: './driver-list.component.html',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class DriverListComponent {
  private readonly client = inject(DriverManagerService);
  private readonly messages = inject(DriverMessageBrokerService);
  private readonly layout = inject(ApplicationLayoutService);
  private readonly dialogs = inject(ConfirmDialogService);

  protected readonly columns: Column<Driver>[] = [
    { header: 'Driver Name', text: ({ name }) => name },
    { header: 'Mobile Number', text: ({ mobile }) => mobile },
    { header: 'RFID', text: ({ rfid }) => rfid },
    {
      header: '',
      align: 'end',
      // Arrow functions keep this bound to the component when the table calls them.
      edit: (driver) => this.editDriver(driver),
      remove: (driver) => this.removeDriver(driver),
      idOf: ({ driverId }) => driverId,
      nameOf: ({ name }) => name,
    },
  ];
  /**
   * Has to follow the messages field, which is read at once; client is read only when a page is
   * requested.
   */
  protected readonly drivers = pagedList(
    (request) => this.client.fetchDriverList(request),
    this.messages,
  );

  constructor() {
    this.drivers.getPage();
    toolbarButton('ADD_DRIVER', {
      label: 'Add',
      icon: 'fa-plus-circle',
      link: 'AddDriverComponent',
    });
    // An addition starts the list anew, whereas a removal only refreshes it.
    this.messages.onAdded(() => this.drivers.beginAnew());
  }

  private editDriver({ driverId }: Driver): void {
    // Handed over before the flap opens, because the edit form asks for the id in its constructor.
    // The "!" is no check at run time: a record without an id would pass undefined on.
    this.messages.setEditDriver(driverId!);
    // The name must match an entry in DRIVER_COMPONENTS_BUS, as must the link of the toolbar
    // button.
    this.layout.openFlap('EditDriverComponent');
  }

  private removeDriver({ driverId }: Driver): void {
    this.dialogs.confirmRemoval({
      content:
        'This driver may have been attached with a vehicle. You will not be able to track it anymore. Click Yes to remove driver.',
      // Passed as a function, so that no request is made by merely opening the dialog.
      remove: () => this.client.removeDriver(driverId!),
      reload: () => this.drivers.refresh(),
      removed: 'Driver removed',
    });
  }
}
