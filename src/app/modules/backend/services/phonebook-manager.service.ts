/*
 * Reads and changes contacts and contact groups, which live below two separate addresses but are
 * handled alike. Reads go through `sendForList`, even for a single record, and changes go through
 * `send`. Ids are put into the address with `fill`; an update keeps the id out of its body.
 */
import { Injectable } from '@angular/core';
import type { Observable } from 'rxjs';

import type { Contact, ContactGroup, ContactGroupChange, Id } from '../../../entity';
import { BaseHttpService } from './base-http.service';
import { fill } from './fill';

@Injectable({ providedIn: 'root' })
export class PhonebookManagerService extends BaseHttpService {
  /**
   * Has to stand before the addresses that are built from it, since fields are set in order.
   */
  private readonly SERVICE_ROOT = `${this.BASE_URL}contacts`;
  private readonly FETCH_SINGLE_CONTACT = `${this.SERVICE_ROOT}/{id}`;
  private readonly UDPATE_CONTACT = `${this.SERVICE_ROOT}/{id}`;
  private readonly REMOVE_CONTACT_URL = `${this.SERVICE_ROOT}/{id}`;
  private readonly SERVICE_ROOT_GROUPS = `${this.BASE_URL}contactgroups`;
  private readonly FETCH_SINGLE_GROUP = `${this.SERVICE_ROOT_GROUPS}/{id}`;
  private readonly UDPATE_GROUP = `${this.SERVICE_ROOT_GROUPS}/{id}`;
  private readonly REMOVE_GROUP_URL = `${this.SERVICE_ROOT_GROUPS}/{id}`;

  fetchContactList(): Observable<Contact[]> {
    return this.sendForList('GET', this.SERVICE_ROOT);
  }

  /** Yields a list of one. */
  fetchOneContact(contactId: Id): Observable<Contact[]> {
    // An id such as 'a/b' goes out as 'a%2Fb' and so stays one step of the path.
    return this.sendForList('GET', fill(this.FETCH_SINGLE_CONTACT, { id: contactId }));
  }

  addContact(contact: Contact): Observable<unknown> {
    return this.send('POST', this.SERVICE_ROOT, contact);
  }

  /**
   * Picks the fields by hand, so a new field of `Contact` is not sent until it is added to both
   * lists here.
   */
  updateContact({ contactId, phoneNumber, email, name }: Contact): Observable<unknown> {
    const url = fill(this.UDPATE_CONTACT, { id: contactId });
    return this.send('PUT', url, { phoneNumber, email, name });
  }

  deleteContact(contactId: Id): Observable<unknown> {
    return this.send('DELETE', fill(this.REMOVE_CONTACT_URL, { id: contactId }));
  }

  fetchGroupList(): Observable<ContactGroup[]> {
    return this.sendForList('GET', this.SERVICE_ROOT_GROUPS);
  }

  /** Yields a list of one. */
  fetchOneGroup(groupId: Id): Observable<ContactGroup[]> {
    return this.sendForList('GET', fill(this.FETCH_SINGLE_GROUP, { id: groupId }));
  }

  /**
   * The group goes out whole, whereas `updateGroup` sends only chosen fields.
   */
  addGroup(group: ContactGroupChange): Observable<unknown> {
    return this.send('POST', this.SERVICE_ROOT_GROUPS, group);
  }

  /**
   * The id goes into the address only; the body holds the two texts and the contacts.
   */
  updateGroup(group: ContactGroupChange): Observable<unknown> {
    const { contactGroupId, groupName, groupDescription, contacts } = group;
    const url = fill(this.UDPATE_GROUP, { id: contactGroupId });
    return this.send('PUT', url, { groupName, groupDescription, contacts });
  }

  deleteGroup(groupId: Id): Observable<unknown> {
    return this.send('DELETE', fill(this.REMOVE_GROUP_URL, { id: groupId }));
  }
}
