/*
 * Plays an edit form against a server that is one variable: reading clones it, sending replaces
 * it. Each case changes the form, lets the server differ in between, saves with change and looks
 * at what is stored afterwards. That shows which fields counted as the user's own and which were
 * taken from the newer record. Subjects hold back a reading or a save where the order of events
 * matters.
 */
import {
  createEnvironmentInjector,
  EnvironmentInjector,
  runInInjectionContext,
} from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { FormControl, FormGroup } from '@angular/forms';
import { NEVER, type Observable, Subject, defer, delayWhen, of, switchMap, throwError } from 'rxjs';

import { SignedInSession } from '../../../utils';
import { storedRecord } from './stored-record';

interface Child {
  name: string;
  school: number | string;
  enrolled: Date;
  lists: number[];
}

const STORED: Child = {
  name: 'Asha',
  school: 1,
  enrolled: new Date(2026, 3, 1, 12),
  lists: [1, 2],
};

const field = <Value>(value: Value) => new FormControl(value, { nonNullable: true });

describe('storedRecord', () => {
  let server: Child;
  let answered: Observable<unknown>;
  const send = (values: Child) => {
    server = structuredClone(values);
    return of('done');
  };
  // Each call gives a new form and record in an injector of their own, while the services of
  // TestBed are shared, as when a form is closed and opened again.
  const open = () =>
    runInInjectionContext(
      createEnvironmentInjector([], TestBed.inject(EnvironmentInjector)),
      () => {
        const form = new FormGroup({
          name: field(''),
          school: field<Child['school']>(''),
          enrolled: field(new Date(0)),
          lists: field<number[]>([]),
        });
        const record = storedRecord({
          form,
          // The clone is made on subscribing, so a delayed reading still brings what was stored
          // when it began.
          read: () => defer(() => of(structuredClone(server)).pipe(delayWhen(() => answered))),
          values: (child: Child) => child,
        });
        record.ask('child 7');
        return { form, record };
      },
    );

  beforeEach(() => {
    server = structuredClone(STORED);
    answered = of('at once');
  });

  it('what was changed and put back is not sent over what somebody else has stored', () => {
    const { form, record } = open();
    form.patchValue({ name: 'Usha', school: '2', enrolled: new Date(2026, 4, 1), lists: [1] });
    // As the fields give it back.
    form.setValue({ ...STORED, school: '1', enrolled: new Date(2026, 3, 1) });
    form.patchValue({ name: 'Usha' });
    const theirs = { school: 3, enrolled: new Date(2026, 8, 1, 12), lists: [1, 2, 3] };
    server = { name: 'Nina', ...theirs };
    record.change('child', send).subscribe();
    expect(server).toEqual({ name: 'Usha', ...theirs });
  });

  it('what may have been stored stays a change, also when it is taken back', () => {
    const { form, record } = open();
    // Stores first and fails afterwards, as when only the answer is lost.
    const lose = (values: Child) =>
      send(values).pipe(switchMap(() => throwError(() => ({ isOutcomeUnknown: true }))));
    form.patchValue({ name: 'Wrong', lists: [2, 3] });
    record.change('child', lose).subscribe({ error: () => undefined });
    expect(server).toMatchObject({ name: 'Wrong', lists: [2, 3] });
    form.patchValue({ name: STORED.name, lists: STORED.lists });
    record.change('child', send).subscribe();
    // The sent list [2, 3] may be stored, so going back to [1, 2] takes out 3 and adds 1 at the
    // end. That gives [2, 1], hence the sorting.
    expect({ ...server, lists: server.lists.sort() }).toEqual(STORED);
  });

  it('what is picked for an emptied choice is sent, also if it stood there at first', () => {
    const { form, record } = open();
    form.controls.name.valueChanges.subscribe(() => form.patchValue({ school: '' }));
    form.patchValue({ school: 2 });
    Object.assign(server, { name: 'Nina', school: 3 });
    // This save brings the name Nina into the form, which empties the school, and 3 becomes the
    // known value. Picking 1 afterwards therefore differs from it and is sent.
    record.change('child', () => throwError(() => ({}))).subscribe({ error: () => undefined });
    form.patchValue({ school: STORED.school });
    record.change('child', send).subscribe();
    expect(server.school).toBe(STORED.school);
  });

  it('a slip that is taken back is no change, also if the record was read meanwhile', () => {
    const { form, record } = open();
    form.patchValue({ school: 2 });
    server.school = 3;
    // The user's 2 stays in the form and 1 stays the known value, so going back to 1 leaves
    // nothing of his own and the save takes over 3.
    record.refresh();
    form.patchValue({ school: STORED.school });
    record.change('child', send).subscribe();
    expect(server.school).toBe(3);
  });

  it('what was read before a save does not come back into the form', () => {
    const { form, record } = open();
    const [late, saving] = [new Subject<void>(), new Subject<void>()];
    answered = late;
    record.refresh();
    // Only the earlier reading, which holds school 1, waits for late; the one that the save makes
    // comes at once.
    answered = of('at once');
    server.school = 3;
    form.patchValue({ name: 'Usha' });
    record.change('child', (values) => saving.pipe(switchMap(() => send(values)))).subscribe();
    late.next();
    saving.next();
    expect(form.value).toMatchObject({ name: 'Usha', school: 3 });
  });

  it('a save waits for the one before it, which is still reading', () => {
    const slow = new Subject<void>();
    const first = open();
    first.form.patchValue({ name: 'Usha' });
    first.record.change('child', (values) => slow.pipe(switchMap(() => send(values)))).subscribe();
    // The form was closed and opened again.
    const second = open();
    second.form.patchValue({ school: 2 });
    second.record.change('child', send).subscribe();
    // The second save is still waiting, though its own reading and sending would take no time.
    expect(server).toEqual(STORED);
    slow.next();
    // The first save has stored its values by now, but it completes only when slow does.
    slow.complete();
    expect(server).toMatchObject({ name: 'Usha', school: 2 });
  });

  it('a save waits neither for other kinds of records nor for the last session', () => {
    const { record } = open();
    const sent = vi.fn(() => of('done'));
    // This save never ends and keeps the turn of its kind and id; a bus with the same id has
    // another turn.
    record.change('child', () => NEVER).subscribe();
    record.change('bus', sent).subscribe();
    expect(sent).toHaveBeenCalledTimes(1);
    TestBed.inject(SignedInSession).end();
    record.change('child', sent).subscribe();
    expect(sent).toHaveBeenCalledTimes(2);
  });
});
