/*
 * Edits a stored group and its members. Reading takes two steps, first the contacts and then the
 * group, because the member field needs names to choose from as well as the ids already chosen.
 * The choices join both sources, and saving applies the user's changes to the group as it is
 * stored by then.
 */
import { ChangeDetectionStrategy, Component, computed, inject, signal } from '@angular/core';
import { defaultIfEmpty, switchMap, tap } from 'rxjs';

import { FormBuilderService } from '../../../core/formbuilder';
import type { Contact, Id } from '../../../entity';
import { NotificationUtilService } from '../../../utils';
import { PhonebookManagerService } from '../../backend/services';
import { NoRecordComponent, storedRecord, submission } from '../../ui-components';
import { BackComponent } from '../back.component';
import { ContactMessageBrokerService } from '../contact-message-broker.service';
import { GROUP_FORM, GroupFormComponent, memberOf } from './group-form.component';

@Component({
  selector: 'vk-edit-group',
  imports: [BackComponent, GroupFormComponent, NoRecordComponent],
  template: `
    @if (group.value()) {
      <vk-back>Edit Group</vk-back>
      <vk-group-form
        descriptionLabel="Group Descriptione"
        [form]="editGroupForm"
        [members]="members()"
        [isSubmitting]="sending.isSubmitting()"
        (submitted)="updateGroup()"
      />
    } @else {
      <vk-no-record [of]="group" />
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class EditGroupComponent {
  private readonly client = inject(PhonebookManagerService);
  private readonly broker = inject(ContactMessageBrokerService);
  private readonly toasts = inject(NotificationUtilService);

  protected readonly sending = submission();
  protected readonly editGroupForm = inject(FormBuilderService).build(GROUP_FORM);
  /**
   * Filled as a side effect of reading the group, so each new read also renews the choices.
   */
  private readonly contactList = signal<Contact[]>([]);
  protected readonly group = storedRecord({
    form: this.editGroupForm,
    // The group is requested once the contacts are in. Without defaultIfEmpty, a contact list that
    // completes with no value would never reach switchMap, and the group would not be fetched at
    // all.
    read: (groupId: Id) =>
      this.client.fetchContactList().pipe(
        defaultIfEmpty([] as Contact[]),
        tap((contacts) => this.contactList.set(contacts)),
        switchMap(() => this.client.fetchOneGroup(groupId)),
      ),
    // The form works with ids, the record with whole contacts. A group whose contacts are missing
    // yields no values object, whereas an empty list still does.
    values: ({ groupName, groupDescription, contacts }) =>
      contacts && {
        groupName,
        groupDescription,
        contacts: contacts.map(({ contactId }) => contactId!),
      },
  });
  /** A member who is no contact any more stays one, until the user takes him out. */
  protected readonly members = computed(() => {
    // With contact 1 in the phonebook and members 2 and 1 in the group, known is {1}, others holds
    // member 2, and the choices are 1 and 2.
    const known = new Set(this.contactList().map(({ contactId }) => contactId));
    const others = (this.group.value()?.contacts ?? []).filter((c) => !known.has(c.contactId));
    return [...this.contactList(), ...others].map(memberOf);
  });

  constructor() {
    this.broker.getGroup().subscribe((chosen) => this.group.ask(chosen?.groupId ?? null));
  }

  protected updateGroup(): void {
    if (this.editGroupForm.invalid) throw 'Please fill all the required fields';
    // Additions and removals are applied to the members stored by now: read as 1, 2, 3 and changed
    // to 2, 3, 4, a group that meanwhile has 1, 3, 5 is sent with 3, 5, 4.
    const request = this.group.change('group', (group, { contactGroupId }) =>
      this.client.updateGroup({ ...group, contactGroupId, contacts: group.contacts || null }),
    );
    this.sending.submit(request, () => {
      this.toasts.uiSuccess({ summary: 'Success', detail: 'Group Updated' });
    });
  }
}
