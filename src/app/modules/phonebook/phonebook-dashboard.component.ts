/*
 * Switches between the contacts and the groups with two tabs. Only the chosen dashboard exists at
 * a time: changing the tab destroys one and creates the other, whose constructor asks for its list
 * again.
 */
import { ChangeDetectionStrategy, Component, signal } from '@angular/core';

import { ContactsDashboardComponent } from './contacts/contacts-dashboard.component';
import { GroupsDashboardComponent } from './groups/groups-dashboard.component';

/** The phonebook: the user's contacts, and groups of them. */
@Component({
  selector: 'vk-phonebook-dashboard',
  imports: [ContactsDashboardComponent, GroupsDashboardComponent],
  template: `
    <ul class="nav nav-tabs mb-3">
      @for (tab of tabs; track tab.name) {
        <li class="nav-item">
          <button
            type="button"
            class="nav-link"
            [class.active]="showContacts() === tab.isContacts"
            [attr.aria-current]="showContacts() === tab.isContacts || null"
            (click)="showContacts.set(tab.isContacts)"
          >
            {{ tab.name }}
          </button>
        </li>
      }
    </ul>
    @if (showContacts()) {
      <vk-contacts-dashboard />
    } @else {
      <vk-groups-dashboard />
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class PhonebookDashboardComponent {
  /**
   * A tab is active when its isContacts equals the signal, and a click writes that same value
   * back.
   */
  protected readonly tabs = [
    { name: 'Contacts', isContacts: true },
    { name: 'Groups', isContacts: false },
  ];
  /**
   * Every new instance opens on the contacts.
   */
  protected readonly showContacts = signal(true);
}
