/*
 * Lists the contacts and starts adding, editing and removing them. The shared entry list does the
 * drawing and searching, with the functions and the row template given here, and reports what the
 * user pressed. Adding and editing then switch the left flap to another widget, while removing
 * stays here and goes through a confirmation dialog.
 */
import { ChangeDetectionStrategy, Component, inject } from '@angular/core';

import type { Contact } from '../../../entity';
import { ApplicationLayoutService } from '../../../utils';
import { PhonebookManagerService } from '../../backend/services';
import { ConfirmDialogService, afterCommands, latest } from '../../ui-components';
import { EntryListComponent } from '../entry-list.component';
import { ContactMessageBrokerService } from '../contact-message-broker.service';

@Component({
  selector: 'vk-contacts-dashboard',
  imports: [EntryListComponent],
  template: `
    <vk-entry-list
      kind="Contact"
      [of]="contacts"
      [idOf]="idOf"
      [nameOf]="nameOf"
      [searched]="searched"
      (added)="addContact()"
      (edited)="editContact($event)"
      (removed)="removeContact($event)"
    >
      <ng-template let-contact>
        <strong>{{ contact.name }}</strong><br />
        <small>
          @if (contact.email) {
            <a [href]="'mailto:' + contact.email">{{ contact.email }}</a>
          }
          &nbsp;/&nbsp;
          @if (contact.phoneNumber; as phone) {
            <a class="text-nowrap" [href]="'tel:' + phone">{{ phone }}</a>
          }
        </small>
      </ng-template>
    </vk-entry-list>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ContactsDashboardComponent {
  private readonly client = inject(PhonebookManagerService);
  private readonly layout = inject(ApplicationLayoutService);
  private readonly broker = inject(ContactMessageBrokerService);
  private readonly dialogs = inject(ConfirmDialogService);

  /**
   * Defining this sends no request by itself; the constructor's ask starts the first load.
   */
  protected readonly contacts = latest(() => this.client.fetchContactList(), afterCommands);
  /**
   * These functions are fields, so the list's inputs keep the same references from one change
   * detection to the next.
   */
  protected readonly idOf = ({ contactId }: Contact) => contactId;
  protected readonly nameOf = ({ name }: Contact) => name;
  /**
   * The texts a search looks through. A contact matches if one of them contains the typed text.
   */
  protected readonly searched = ({ email, phoneNumber, name }: Contact) => [
    email,
    phoneNumber,
    name,
  ];

  constructor() {
    this.contacts.ask();
  }

  protected addContact(): void {
    this.layout.setLeftFlapWidget('AddContactComponent');
  }

  /**
   * The id is left with the broker before the widget is switched, since the edit form asks the
   * broker for it in its constructor.
   */
  protected editContact({ contactId }: Contact): void {
    this.broker.setContact({ contactId: contactId! });
    this.layout.setLeftFlapWidget('EditContactComponent');
  }

  /**
   * The request is wrapped in a function, so nothing is deleted until the dialog calls it after
   * the confirmation.
   */
  protected removeContact({ contactId }: Contact): void {
    this.dialogs.confirmRemoval({
      content: 'you want to delete this contact',
      confirm: 'Yes Delete',
      cancel: 'cancel',
      remove: () => this.client.deleteContact(contactId!),
      reload: () => this.contacts.refresh(),
      removed: 'Contact removed',
    });
  }
}
