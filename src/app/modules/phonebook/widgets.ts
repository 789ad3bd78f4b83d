/*
 * Pairs the name of each phonebook widget with a loader for its component, the dashboard first.
 */
import type { Widget } from '../../core/framework-core';

/** They show in the left flap, for whoever opens it with the first of them. */
export const PHONEBOOK_COMPONENTS_BUS: readonly Widget[] = [
  {
    name: 'PhonebookDashboardComponent',
    // The import runs when load is called, not when this list is read, so listing a widget does
    // not by itself pull in its component's code.
    load: () =>
      import('./phonebook-dashboard.component').then((m) => m.PhonebookDashboardComponent),
  },
  {
    name: 'EditContactComponent',
    load: () => import('./contacts/edit-contact.component').then((m) => m.EditContactComponent),
  },
  {
    name: 'EditGroupComponent',
    load: () => import('./groups/edit-group.component').then((m) => m.EditGroupComponent),
  },
  {
    name: 'AddContactComponent',
    load: () => import('./contacts/add-contact.component').then((m) => m.AddContactComponent),
  },
  {
    name: 'AddGroupComponent',
    load: () => import('./groups/add-group.component').then((m) => m.AddGroupComponent),
  },
];
