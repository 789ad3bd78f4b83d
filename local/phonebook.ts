/*
 * Keeps the contacts and contact groups of the users. The rows of all users share two tables;
 * `contactsOf` and `groupsOf` narrow them to the caller, and `ownContact` and `ownGroup` search
 * only there, so another user's id is refused just like an unknown one. A group stores contact
 * ids, which `groupRecord` replaces by the contacts on the way out.
 */
import type { Contact, ContactGroup } from '../src/app/entity';
import { nothing, refuse } from './core/answers';
import { anyText, listOf, number, optional, read, text } from './core/fields';
import type { Domain } from './core/services';
import { Table } from './core/table';
import type { UserRow } from './users';

interface ContactRow extends Contact {
  contactId: number;
  userId: number;
}

interface GroupRow extends ContactGroup<number> {
  contactGroupId: number;
  userId: number;
}

const OWNER = 1;

/**
 * Ids follow the order of the list from 1 on. The group below names members 3 and 4, the lorry and
 * the hospital, so a new order here would change who is in it.
 */
const contacts = new Table<ContactRow, 'contactId'>('contactId', () =>
  [
    { name: 'Depot gate', phoneNumber: '+91-9810001001', email: 'gate@marigold.example' },
    { name: 'Tyre service', phoneNumber: '+91-9810001002', email: 'tyres@varelipur.example' },
    { name: 'Breakdown lorry', phoneNumber: '+91-9810001003', email: 'help@varelipur.example' },
    { name: 'District Hospital', phoneNumber: '+91-9810001004', email: 'desk@hospital.example' },
  ].map((contact, index) => ({ ...contact, contactId: index + 1, userId: OWNER })),
);

const groups = new Table<GroupRow, 'contactGroupId'>('contactGroupId', () => [
  {
    contactGroupId: 1,
    groupName: 'Emergencies',
    groupDescription: 'Whom drivers call first',
    contacts: [3, 4],
    userId: OWNER,
  },
]);

const CONTACT = { name: text, phoneNumber: text, email: anyText };
const GROUP = {
  groupName: text,
  groupDescription: anyText,
  contacts: optional(listOf(number)),
};

export const phonebookOperations: Domain = ({ api }) => {
  api.get('contacts', ({ user }) => listed(contactsOf(user)));
  api.get('contacts/:id', ({ user, params }) => [ownContact(user, params['id'])]);
  api.post('contacts', 'anybody', ({ user, body }) => {
    contacts.add({ ...read(body, CONTACT), userId: user.userId });
  });
  api.put('contacts/:id', 'anybody', ({ user, params, body }) => {
    // Both arguments are worked out before anything is assigned, so a body that `read` rejects
    // leaves the row untouched.
    Object.assign(ownContact(user, params['id']), read(body, CONTACT));
  });
  api.delete('contacts/:id', 'anybody', ({ user, params }) => {
    const { contactId } = ownContact(user, params['id']);
    contacts.remove(contactId);
    // Without this step a group would keep an id that `groupRecord` can no longer look up.
    for (const group of groups.all()) {
      group.contacts = group.contacts.filter((member) => member !== contactId);
    }
  });

  api.get('contactgroups', ({ user }) => listed(groupsOf(user).map(groupRecord)));
  api.get('contactgroups/:id', ({ user, params }) => [groupRecord(ownGroup(user, params['id']))]);
  api.post('contactgroups', 'anybody', ({ user, body }) => {
    groups.add({ ...groupIn(user, body), userId: user.userId });
  });
  api.put('contactgroups/:id', 'anybody', ({ user, params, body }) => {
    Object.assign(ownGroup(user, params['id']), groupIn(user, body));
  });
  api.delete('contactgroups/:id', 'anybody', ({ user, params }) => {
    groups.remove(ownGroup(user, params['id']).contactGroupId);
  });
};

/**
 * An empty result goes out as the answer of `nothing` rather than as an empty list.
 */
const listed = <T>(rows: T[]) => (rows.length ? rows : nothing());

const contactsOf = (user: UserRow) => contacts.all().filter(({ userId }) => userId === user.userId);

const groupsOf = (user: UserRow) => groups.all().filter(({ userId }) => userId === user.userId);

/**
 * The id comes from the path as text: "3" finds contact 3, while "x" becomes NaN, which equals no
 * id.
 */
const ownContact = (user: UserRow, id: unknown) =>
  contactsOf(user).find(({ contactId }) => contactId === Number(id)) ?? refuse('No such contact');

const ownGroup = (user: UserRow, id: unknown) =>
  groupsOf(user).find(({ contactGroupId }) => contactGroupId === Number(id)) ??
  refuse('No such group');

/**
 * Passes each member through `ownContact`, so a single foreign or unknown id refuses the whole
 * group. Where no contacts are given the list is empty, and a put without them clears the group.
 */
function groupIn(user: UserRow, body: unknown) {
  const { contacts: members = [], ...group } = read(body, GROUP);
  return { ...group, contacts: members.map((id) => ownContact(user, id).contactId) };
}

/**
 * The `!` relies on two rules: `groupIn` admits existing contacts only, and deleting a contact
 * takes it out of the groups.
 */
const groupRecord = (group: GroupRow): ContactGroup => ({
  ...group,
  contacts: group.contacts.map((id) => contacts.find(id)!),
});
