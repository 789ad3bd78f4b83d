/*
 * Tests the phonebook screens against simulated REST answers. Each test opens a component, acts as
 * the user would, answers the requests in the order they are sent, and checks the screen, the
 * request or the widget asked for. The edit tests put an id into the broker before opening the
 * form, because its constructor reads it. They also answer the reads twice, once for opening and
 * once for saving.
 */
import type { Type } from '@angular/core';
import { type ComponentFixture, TestBed } from '@angular/core/testing';

import { answer, enter, press, provideRestTesting, refuse } from '../../../testing';
import type { Contact } from '../../entity';
import { ApplicationLayoutService } from '../../utils';
import { AddContactComponent } from './contacts/add-contact.component';
import { EditContactComponent } from './contacts/edit-contact.component';
import { EditGroupComponent } from './groups/edit-group.component';
import { PhonebookDashboardComponent } from './phonebook-dashboard.component';
import { ContactMessageBrokerService } from './contact-message-broker.service';

/**
 * The number has its country code, a hyphen and then the digits, which is also the form the phone
 * field produces.
 */
const ANIL: Contact = { contactId: 1, name: 'Anil', phoneNumber: '+91-9810012345', email: '' };
const SUNITA: Contact = {
  contactId: 2,
  name: 'Sunita',
  phoneNumber: '+1-2025550123',
  email: 's@x',
};

/**
 * Collects the widget names sent to the left flap, emptied before each test.
 */
let shown: string[];
beforeEach(() => {
  TestBed.configureTestingModule({ providers: provideRestTesting() });
  shown = [];
  TestBed.inject(ApplicationLayoutService)
    .getLeftFlapWidget()
    .subscribe((widget) => shown.push(widget));
});

const text = (screen: ComponentFixture<unknown>) => screen.nativeElement.textContent as string;
/**
 * Waits until the component is stable, so its first request is out before a test answers it.
 */
async function open<T>(screen: Type<T>): Promise<ComponentFixture<T>> {
  const fixture = TestBed.createComponent(screen);
  await fixture.whenStable();
  return fixture;
}

it('finds a contact by a part of its number, edits it, and removes it once that is confirmed', async () => {
  const phonebook = await open(PhonebookDashboardComponent);
  // Anil's number comes as a number here, which the search has to cope with.
  answer({ code: 200, data: [{ ...ANIL, phoneNumber: 9810012345 }, SUNITA] });
  await enter(phonebook, 'search', '+1-202');
  expect(text(phonebook)).not.toContain('Anil');
  await press(phonebook, 'Edit Sunita');
  expect(shown).toEqual(['EditContactComponent']);

  await press(phonebook, 'Remove Sunita');
  await press(phonebook, 'Yes Delete');
  expect(answer({ code: 200 }).url).toMatch(/contacts\/2$/);
  // The list is read again after the deletion, and this second answer no longer has Sunita in it.
  answer({ code: 200, data: [ANIL] });
  await phonebook.whenStable();
  expect(text(phonebook)).not.toContain('Sunita');
});

it('adds a contact with a whole number only, and goes back', async () => {
  const form = await open(AddContactComponent);
  await enter(form, 'Name', 'Anil');
  // Nine digits, one short, so saving must throw. The tenth digit makes it valid, and the number
  // goes out with +91 in front.
  await enter(form, 'Phone Number', '981001234');
  // Bracket access reaches the protected method and lets the test see what it throws.
  const save = () => form.componentInstance['saveContact']();
  expect(save).toThrow('Please provide valid details for contact');
  await enter(form, 'Phone Number', '9810012345');
  save();
  const { name, phoneNumber, email } = ANIL;
  expect(answer({ code: 200 }).body).toEqual({ name, phoneNumber, email });
  expect(shown).toEqual(['PhonebookDashboardComponent']);
});

// Different spacing, no country code, and a code the form does not offer: none of them may be
// rewritten when just the name changes.
it.each(['+91-987-654-3210', '9876543210', '+234-8012345678'])(
  'an untouched number goes back as it was read: %s',
  async (phoneNumber) => {
    TestBed.inject(ContactMessageBrokerService).setContact({ contactId: 1 });
    const form = await open(EditContactComponent);
    answer({ code: 200, data: [{ ...ANIL, phoneNumber }] });
    await form.whenStable();
    await enter(form, 'Name', 'Anil K.');
    form.componentInstance['saveContact']();
    // Somebody else has entered an address meanwhile.
    answer({ code: 200, data: [{ ...ANIL, phoneNumber, email: 'a@x' }] });
    // The new name and the other person's address are both kept, and the body has no contactId.
    expect(answer({ code: 200 }).body).toEqual({ phoneNumber, email: 'a@x', name: 'Anil K.' });
  },
);

it('keeps the members of a group who are no contacts any more', async () => {
  TestBed.inject(ContactMessageBrokerService).setGroup({ groupId: 7 });
  const form = await open(EditGroupComponent);
  // Refuses the contact list, which is requested first, so the group has not been asked for yet
  // when the user tries again.
  refuse(500);
  await press(form, 'Try again');
  const group = { contactGroupId: 7, groupName: 'Night', groupDescription: 'Shift' };
  // One read of the group takes two answers, the contacts and then the group itself.
  const read = () => {
    answer({ code: 200, data: [ANIL] });
    answer({ code: 200, data: [{ ...group, contacts: [SUNITA, ANIL] }] });
  };
  read();
  await form.whenStable();
  form.componentInstance['updateGroup']();
  read();
  const { url, body } = answer({ code: 200 });
  expect(url).toMatch(/contactgroups\/7$/);
  // Sunita, number 2, is not among the contacts but remains a member, and the order stays as
  // stored.
  expect(body).toEqual({ groupName: 'Night', groupDescription: 'Shift', contacts: [2, 1] });
});

it('adds a member to those that a group has by then', async () => {
  TestBed.inject(ContactMessageBrokerService).setGroup({ groupId: 7 });
  const form = await open(EditGroupComponent);
  const read = (...members: number[]) => {
    answer({ code: 200, data: [ANIL, SUNITA] });
    // Only the ids matter here, so the members all borrow Anil's other fields.
    const contacts = members.map((contactId) => ({ ...ANIL, contactId }));
    const group = { contactGroupId: 7, groupName: 'Night', groupDescription: 'Shift', contacts };
    answer({ code: 200, data: [group] });
  };
  read(1, 2, 3);
  await form.whenStable();
  // Against the 1, 2, 3 that were read, this takes out 1 and adds 4.
  form.componentInstance['editGroupForm'].controls.contacts.setValue([2, 3, 4]);
  form.componentInstance['updateGroup']();
  // By the time of saving, 2 has gone and 5 has joined. Taking out 1 leaves 3 and 5, and the added
  // 4 comes last.
  read(1, 3, 5);
  expect(answer({ code: 200 }).body).toMatchObject({ contacts: [3, 5, 4] });
});
