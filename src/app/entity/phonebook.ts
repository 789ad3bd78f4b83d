import type { Id } from './values';

export interface Contact {
  contactId?: Id;
  name: string;
  /** Country code, "-" and ten digits. */
  phoneNumber: string;
  email: string;
}

/** Its contacts are ids when sent, records when answered. */
export interface ContactGroup<C = Contact> {
  contactGroupId?: Id;
  groupName: string;
  groupDescription: string;
  contacts: C[];
}

/** A group as it is sent. Without a choice of members there is no list of them. */
export type ContactGroupChange = Omit<ContactGroup, 'contacts'> & { contacts: Id[] | null };
