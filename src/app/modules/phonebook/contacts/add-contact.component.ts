/*
 * Adds one contact. The component builds the form from CONTACT_FORM and lends it to the shared
 * contact form, which draws it and reports the submit. The values then go through the client and
 * the broker into the submission, whose callback shows a notice and leads back to the phonebook.
 */
import { ChangeDetectionStrategy, Component, inject } from '@angular/core';

import { FormBuilderService } from '../../../core/formbuilder';
import { ApplicationLayoutService, NotificationUtilService } from '../../../utils';
import { PhonebookManagerService } from '../../backend/services';
import { submission } from '../../ui-components';
import { BackComponent } from '../back.component';
import { ContactMessageBrokerService } from '../contact-message-broker.service';
import { CONTACT_FORM, ContactFormComponent } from './contact-form.component';

@Component({
  selector: 'vk-add-contact',
  imports: [BackComponent, ContactFormComponent],
  template: `
    <vk-back>Add Contact</vk-back>
    <vk-contact-form
      button="Add Contact"
      [form]="contactForm"
      [isSubmitting]="sending.isSubmitting()"
      (submitted)="saveContact()"
    />
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class AddContactComponent {
  private readonly client = inject(PhonebookManagerService);
  private readonly layout = inject(ApplicationLayoutService);
  private readonly broker = inject(ContactMessageBrokerService);
  private readonly toasts = inject(NotificationUtilService);

  protected readonly sending = submission();
  protected readonly contactForm = inject(FormBuilderService).build(CONTACT_FORM);

  protected saveContact(): void {
    // The throw ends the method before a request is built, so an invalid form sends nothing.
    if (this.contactForm.invalid) throw 'Please provide valid details for contact';
    const contact = this.contactForm.getRawValue();
    this.sending.submit(this.broker.adding(this.client.addContact(contact)), (_, isShown) => {
      this.toasts.uiSuccess({ summary: 'Success', detail: 'Contact Added' });
      // The notice appears in either case, but the flap changes only if isShown is true, so a late
      // answer does not replace another widget.
      if (isShown) this.layout.setLeftFlapWidget('PhonebookDashboardComponent');
    });
  }
}
