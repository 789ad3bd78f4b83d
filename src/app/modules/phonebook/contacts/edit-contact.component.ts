/*
 * Edits one stored contact. The constructor takes the chosen id from the broker and asks for that
 * record, and the form appears once there is a value; until then the no-record element stands in
 * its place. Saving combines the user's changes with the stored record and sends the result as an
 * update.
 */
import { ChangeDetectionStrategy, Component, inject } from '@angular/core';

import { FormBuilderService } from '../../../core/formbuilder';
import type { Id } from '../../../entity';
import { NotificationUtilService } from '../../../utils';
import { PhonebookManagerService } from '../../backend/services';
import { NoRecordComponent, storedRecord, submission } from '../../ui-components';
import { BackComponent } from '../back.component';
import { ContactMessageBrokerService } from '../contact-message-broker.service';
import { CONTACT_FORM, ContactFormComponent } from './contact-form.component';

@Component({
  selector: 'vk-edit-contact',
  imports: [BackComponent, ContactFormComponent, NoRecordComponent],
  template: `
    @if (contact.value()) {
      <vk-back>Edit Contact</vk-back>
      <vk-contact-form
        button="Update Contact"
        [form]="contactForm"
        [isSubmitting]="sending.isSubmitting()"
        (submitted)="saveContact()"
      />
    } @else {
      <vk-no-record [of]="contact" />
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class EditContactComponent {
  private readonly client = inject(PhonebookManagerService);
  private readonly broker = inject(ContactMessageBrokerService);
  private readonly toasts = inject(NotificationUtilService);

  protected readonly sending = submission();
  protected readonly contactForm = inject(FormBuilderService).build(CONTACT_FORM);
  protected readonly contact = storedRecord({
    form: this.contactForm,
    read: (contactId: Id) => this.client.fetchOneContact(contactId),
    // Picks what the form shows. The id is left out here and comes back from the stored record in
    // saveContact.
    values: ({ name, phoneNumber, email }) => ({ name, phoneNumber, email }),
  });

  constructor() {
    // With no contact chosen, null is asked for instead of an id.
    this.broker.getContact().subscribe((chosen) => this.contact.ask(chosen?.contactId ?? null));
  }

  protected saveContact(): void {
    if (this.contactForm.invalid) throw 'Please fill all the required fields';
    // The record is read again before the update, so what others changed meanwhile survives: if
    // the user alters the name to "Anil K." while the stored email becomes "a@x", the request
    // carries both.
    const request = this.contact.change('contact', (values, { contactId }) =>
      this.client.updateContact({ ...values, contactId }),
    );
    // Unlike after adding, the user stays on this form.
    this.sending.submit(request, () => {
      this.toasts.uiSuccess({ summary: 'Success', detail: 'Contact Updated' });
    });
  }
}
