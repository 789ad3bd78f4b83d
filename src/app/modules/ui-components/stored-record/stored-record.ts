import type { AbstractControl, FormControl, FormGroup } from '@angular/forms';
import { EMPTY, type Observable, concatMap, filter, tap } from 'rxjs';

import { watchChanges } from '../../../utils';
import { onStored, refused } from '../../backend/services/on-stored';
import { type Latest, latest } from '../latest/latest';

type Controls<Fields> = { [Key in keyof Fields]: AbstractControl };
type ValuesOf<Fields extends Controls<Fields>> = ReturnType<FormGroup<Fields>['getRawValue']>;
/** What a record lacks leaves its field empty. */
type Shown<Values> = { [Key in keyof Values]?: Values[Key] | null };

export interface StoredRecord<Question, Stored, Values> extends Latest<Question | null, Stored> {
  /**
   * Sends what the form holds. That is what its user changed, and for the rest what is stored by
   * then; the form shows it, too. Nothing is sent if the record has gone.
   */
  change<Answer>(send: (values: Values, stored: Stored) => Observable<Answer>): Observable<Answer>;
}

/**
 * The record behind an edit form. `ask` reads it and fills the form, which then counts as unchanged.
 *
 *     readonly driver = inject(FormBuilderService).build(DRIVER_FORM);
 *     readonly stored = storedRecord({
 *       form: this.driver,
 *       read: (driverId: Id) => this.client.fetchOne(driverId),
 *       values: ({ name, rfid }) => ({ name, rfid }),
 *     });
 *     this.stored.change((values, { driverId }) => this.client.updateDevice({ driverId, ...values }))
 *
 * In the template the form stands in `@if (stored.value())`, and `vk-no-record` in its `@else`.
 */
export function storedRecord<
  Question,
  Stored extends object,
  Fields extends Controls<Fields>,
>(options: {
  form: FormGroup<Fields>;
  /** Most services answer with a list of one. */
  read: (question: Question) => Observable<Stored | Stored[] | null | undefined>;
  /** What the form shows of the record; nothing for one that can't be edited. */
  values: (stored: Stored) => Shown<ValuesOf<Fields>> | null | undefined;
}): StoredRecord<Question, Stored, ValuesOf<Fields>> {
  const { form, read } = options;
  let asked: Question | null = null;
  /** What stood in the form before its user came. */
  let shown: Record<string, unknown> = {};
  const changed = () => {
    const held: Record<string, unknown> = form.getRawValue();
    return Object.keys(held).filter((key) => !isSame(held[key], shown[key]));
  };

  /** What the user has changed stays. Of a list that is what he has added and taken out. */
  const show = (stored: Stored) => {
    const values = options.values(stored);
    if (!values) return false;
    // As it is before any is set: a new value may empty another one.
    const own = changed();
    for (const key in form.controls) {
      const control = form.controls[key] as unknown as FormControl;
      const before = shown[key];
      // A drop-down would be blank for null, and shows its "Select" for the empty text.
      const value = values[key] ?? control.defaultValue;
      if (!own.includes(key)) {
        if (!isSame(control.value, value)) control.setValue(value);
        shown[key] = control.value;
      } else if (Array.isArray(before) && Array.isArray(value)) {
        control.setValue(withEntries(value, before, control.value ?? []));
        shown[key] = value;
      }
    }
    return true;
  };

  const record = latest(
    (question: Question | null) => {
      // Opened by its address, a form may have nothing to edit.
      if (question === null) return EMPTY;
      return read(question).pipe(
        concatMap((found) => [found ?? []].flat().slice(0, 1) as Stored[]),
        filter(show),
      );
    },
    () => changed().length > 0,
  );

  watchChanges(() => asked !== null && changed().length > 0);

  return {
    ...record,
    ask: (question) => {
      asked = question;
      form.reset();
      shown = form.getRawValue();
      return record.ask(question);
    },
    change: (send) =>
      onStored(read(asked!), (stored) => {
        if (!show(stored) || form.invalid) {
          return refused('Somebody has changed this record meanwhile. Please check it once more.');
        }
        return send(form.getRawValue(), stored).pipe(tap(() => (shown = form.getRawValue())));
      }),
  };
}

const isSame = (one: unknown, other: unknown) => JSON.stringify(one) === JSON.stringify(other);

function withEntries(stored: unknown[], shown: unknown[], held: unknown[]): unknown[] {
  const isTakenOut = (entry: unknown) => shown.includes(entry) && !held.includes(entry);
  const isAdded = (entry: unknown) => !shown.includes(entry) && !stored.includes(entry);
  return [...stored.filter((entry) => !isTakenOut(entry)), ...held.filter(isAdded)];
}
