/*
 * Draws the inputs of a group and describes the form behind them. The parent builds the form from
 * GROUP_FORM, supplies the contacts to choose from, and saves when a submit is reported. Content
 * placed inside the element appears under the member field, which the add form uses for the state
 * of its contact list.
 */
import { ChangeDetectionStrategy, Component, input, output } from '@angular/core';
import { ReactiveFormsModule } from '@angular/forms';

import type { Form, FormOf } from '../../../core/formbuilder';
import type { Contact, Id } from '../../../entity';
import { BusyButtonComponent, FieldComponent, SearchSelectComponent } from '../../ui-components';

export interface GroupFields {
  groupName: string;
  groupDescription: string;
  /**
   * Ids, not whole contacts; they correspond to the value of each choice.
   */
  contacts: Id[];
}

/**
 * Name and description must be filled in, but a group may have no members.
 */
export const GROUP_FORM: Form<GroupFields> = {
  elements: [
    { key: 'groupName', active: true, required: true },
    { key: 'groupDescription', active: true, required: true },
    { key: 'contacts', active: true, required: false },
  ],
};

/**
 * Turns a contact into a choice: id 1 with the name "Anil" becomes { value: 1, label: 'Anil' }.
 * The contact must already have an id, as the exclamation mark checks nothing at run time.
 */
export const memberOf = ({ contactId, name }: Contact) => ({ value: contactId!, label: name });

/** The fields of a group of contacts, for the forms that add and edit one. */
@Component({
  selector: 'vk-group-form',
  imports: [BusyButtonComponent, FieldComponent, ReactiveFormsModule, SearchSelectComponent],
  template: `
    <form novalidate [formGroup]="form()" (ngSubmit)="submitted.emit()">
      <vk-field required label="Group Name">
        <input type="text" class="form-control" formControlName="groupName" />
      </vk-field>
      <vk-field required [label]="descriptionLabel()">
        <input type="text" class="form-control" formControlName="groupDescription" />
      </vk-field>
      <vk-field label="Contacts">
        <vk-search-select multiple formControlName="contacts" [choices]="members()" />
        <ng-content />
      </vk-field>
      <button type="submit" class="btn btn-primary" [vkBusy]="isSubmitting()">Save</button>
    </form>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class GroupFormComponent {
  readonly form = input.required<FormOf<GroupFields>>();
  readonly descriptionLabel = input('Group Description');
  /** All contacts that may belong to it. */
  readonly members = input.required<ReturnType<typeof memberOf>[]>();
  readonly isSubmitting = input.required<boolean>();
  /**
   * Comes without regard to validity, which the parents check themselves.
   */
  readonly submitted = output<void>();
}
