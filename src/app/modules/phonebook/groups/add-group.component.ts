/*
 * Adds a group and lets the user choose its members. Two things run side by side: the contacts are
 * loaded to become the choices, and the form collects the group's fields. The load state is
 * projected below the member field, so the name and description can be filled in while the
 * contacts are loading or after that has failed.
 */
import { ChangeDetectionStrategy, Component, computed, inject } from '@angular/core';

import { FormBuilderService } from '../../../core/formbuilder';
import { ApplicationLayoutService, NotificationUtilService } from '../../../utils';
import { PhonebookManagerService } from '../../backend/services';
import { LoadStateComponent, afterCommands, latest, submission } from '../../ui-components';
import { BackComponent } from '../back.component';
import { ContactMessageBrokerService } from '../contact-message-broker.service';
import { GROUP_FORM, GroupFormComponent, memberOf } from './group-form.component';

@Component({
  selector: 'vk-add-group',
  imports: [BackComponent, GroupFormComponent, LoadStateComponent],
  template: `
    <vk-back>Add Group</vk-back>
    <vk-group-form
      [form]="addGroupForm"
      [members]="members()"
      [isSubmitting]="sending.isSubmitting()"
      (submitted)="saveGroup()"
    >
      <vk-load-state
        inline
        empty="You have no contacts yet."
        failed="Your contacts could not be loaded."
        [of]="contacts"
      />
    </vk-group-form>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class AddGroupComponent {
  private readonly client = inject(PhonebookManagerService);
  private readonly layout = inject(ApplicationLayoutService);
  private readonly broker = inject(ContactMessageBrokerService);
  private readonly toasts = inject(NotificationUtilService);

  protected readonly sending = submission();
  protected readonly addGroupForm = inject(FormBuilderService).build(GROUP_FORM);
  protected readonly contacts = latest(() => this.client.fetchContactList(), afterCommands);
  /**
   * Empty until the contacts have arrived, then recomputed whenever the loaded value changes.
   */
  protected readonly members = computed(() => (this.contacts.value() ?? []).map(memberOf));

  constructor() {
    this.contacts.ask();
  }

  protected saveGroup(): void {
    // Stops before a request is built. Members are optional, so a group without them passes this
    // check.
    if (this.addGroupForm.invalid) throw 'Please provide valid details for contact';
    // An emptied choice is not the same as an untouched one: an empty array counts as true in
    // JavaScript and goes out as [], while null or an empty string is sent as null.
    const group = this.addGroupForm.getRawValue();
    // Nobody has touched the choice of members: there is none.
    const request = this.client.addGroup({ ...group, contacts: group.contacts || null });
    // The notice is shown in either case, the way back is taken only if isShown is true.
    this.sending.submit(this.broker.adding(request), (_, isShown) => {
      this.toasts.uiSuccess({ summary: 'Success', detail: 'Group Added' });
      if (isShown) this.layout.setLeftFlapWidget('PhonebookDashboardComponent');
    });
  }
}
