/*
 * Lists the groups and starts adding, editing and removing them. It supplies the shared entry list
 * with the groups, the functions that read them and a row template showing the name and the number
 * of members. A press on a row comes back as an event with the whole group, from which the
 * handlers take the id.
 */
import { ChangeDetectionStrategy, Component, inject } from '@angular/core';

import type { ContactGroup } from '../../../entity';
import { ApplicationLayoutService } from '../../../utils';
import { PhonebookManagerService } from '../../backend/services';
import { ConfirmDialogService, afterCommands, latest } from '../../ui-components';
import { EntryListComponent } from '../entry-list.component';
import { ContactMessageBrokerService } from '../contact-message-broker.service';

@Component({
  selector: 'vk-groups-dashboard',
  imports: [EntryListComponent],
  template: `
    <vk-entry-list
      kind="Group"
      [of]="groups"
      [idOf]="idOf"
      [nameOf]="nameOf"
      [searched]="searched"
      (added)="addGroup()"
      (edited)="editGroup($event)"
      (removed)="removeGroup($event)"
    >
      <ng-template let-group>
        <strong>{{ group.groupName }}</strong>
        <span class="badge text-bg-info ms-2">{{ group.contacts?.length ?? 0 }}</span>
      </ng-template>
    </vk-entry-list>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class GroupsDashboardComponent {
  private readonly client = inject(PhonebookManagerService);
  private readonly layout = inject(ApplicationLayoutService);
  private readonly broker = inject(ContactMessageBrokerService);
  private readonly dialogs = inject(ConfirmDialogService);

  protected readonly groups = latest(() => this.client.fetchGroupList(), afterCommands);
  protected readonly idOf = ({ contactGroupId }: ContactGroup) => contactGroupId;
  protected readonly nameOf = ({ groupName }: ContactGroup) => groupName;
  /**
   * Just the name is searched, so typing a member's name or a description does not find the group.
   */
  protected readonly searched = ({ groupName }: ContactGroup) => [groupName];

  constructor() {
    // Starts the first load; until it is answered the entry list shows the load state instead of
    // rows.
    this.groups.ask();
  }

  protected addGroup(): void {
    this.layout.setLeftFlapWidget('AddGroupComponent');
  }

  protected editGroup({ contactGroupId }: ContactGroup): void {
    // The group's contactGroupId travels as groupId, the key the edit form reads. It is handed
    // over before the switch so that it is waiting when that form is created.
    this.broker.setGroup({ groupId: contactGroupId! });
    this.layout.setLeftFlapWidget('EditGroupComponent');
  }

  protected removeGroup({ contactGroupId }: ContactGroup): void {
    this.dialogs.confirmRemoval({
      content: 'you want to delete this Group',
      confirm: 'Yes Delete',
      cancel: 'cancel',
      // Called by the dialog once the user has confirmed; reload then brings the list up to date.
      remove: () => this.client.deleteGroup(contactGroupId!),
      reload: () => this.groups.refresh(),
      removed: 'Group removed',
    });
  }
}
