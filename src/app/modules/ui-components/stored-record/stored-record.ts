import { inject } from '@angular/core';
import type { AbstractControl, FormControl, FormGroup } from '@angular/forms';
import { EMPTY, type Observable, concatMap, filter, tap } from 'rxjs';

import type { ServiceError } from '../../../entity';
import { Commands, watchChanges } from '../../../utils';
import { onStored, refused } from '../../backend/services/on-stored';
import { type Latest, latest } from '../latest/latest';

type Controls<Fields> = { [Key in keyof Fields]: AbstractControl };
type ValuesOf<Fields extends Controls<Fields>> = ReturnType<FormGroup<Fields>['getRawValue']>;
/** What a record lacks leaves its field empty. */
type Shown<Values> = { [Key in keyof Values]?: Values[Key] | null };

export interface StoredRecord<Question, Stored, Values> extends Latest<Question | null, Stored> {
  /** In place of `ask`, for a form that has just created its record, with these values. */
  adopt(question: Question, values: Shown<Values>): void;
  /**
   * Sends what the form holds. That is what its user changed, and for the rest what is stored by
   * then; the form shows it, too. Nothing is sent if the record has gone. Changes of one record
   * take turns; `kind` tells it from others that have its id.
   */
  change<Answer>(
    kind: string,
    send: (values: Values, stored: Stored) => Observable<Answer>,
  ): Observable<Answer>;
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
 *     this.stored.change('driver', (values, { driverId }) =>
 *       this.client.updateDevice({ driverId, ...values }),
 *     )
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
  const commands = inject(Commands);
  let asked: Question | null = null;
  /**
   * What the record may hold, as far as its user knows: what stood in the form before he came, and
   * what was sent since without an answer.
   */
  let known: Record<string, unknown>[] = [{}];
  const isOwn = (key: string) => {
    const held = form.get(key)!.value;
    return known.some((values) => !isSame(held, values[key]));
  };
  const isTouched = () => Object.keys(form.controls).some(isOwn);

  /**
   * What the user has changed stays. Of a list that is what he has added and taken out. If a new value
   * has emptied his choice, whatever he picks then is a change, also what stood there at first.
   */
  const show = (stored: Stored) => {
    const values = options.values(stored);
    if (!values) return false;
    // As it is before any is set: a new value may empty another one.
    const own = Object.keys(form.controls).filter(isOwn);
    for (const key in form.controls) {
      const control = form.controls[key] as unknown as FormControl;
      // A drop-down would be blank for null, and shows its "Select" for the empty text.
      const value = values[key] ?? control.defaultValue;
      const learn = (now: unknown) => known.forEach((values) => (values[key] = now));
      if (!own.includes(key)) {
        if (!isSame(control.value, value)) control.setValue(value);
        learn(control.value);
      } else if (Array.isArray(value)) {
        const before = known.map((values) => (values[key] ?? []) as unknown[]);
        control.setValue(withEntries(value, before, control.value ?? []));
        learn(value);
      } else if (control.value === '') {
        known[0][key] = value;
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
    () => !isTouched(),
  );

  watchChanges(() => asked !== null && isTouched());

  const adopt = (question: Question | null, values: object) => {
    asked = question;
    known = [{ ...values }];
  };

  return {
    ...record,
    adopt,
    ask: (question) => {
      form.reset();
      adopt(question, form.getRawValue());
      return record.ask(question);
    },
    change: (kind, send) =>
      commands.inTurn(
        [kind, asked],
        onStored(read(asked!), (stored) => {
          // An earlier reading would put back what was there then.
          record.stop();
          if (!show(stored) || form.invalid) {
            return refused(
              'Somebody has changed this record meanwhile. Please check it once more.',
            );
          }
          const sent = form.getRawValue();
          return send(sent, stored).pipe(
            tap({
              next: () => (known = [sent]),
              error: (failure: Partial<ServiceError>) => {
                if (failure.isOutcomeUnknown) known.push(sent);
              },
            }),
          );
        }),
      ),
  };
}

/** By their meaning: an id may come as a number or as text, and a picked date has another hour. */
const isSame = (one: unknown, other: unknown) => meaningOf(one) === meaningOf(other);

const meaningOf = (value: unknown) =>
  value instanceof Date
    ? value.toDateString()
    : JSON.stringify(value ?? '', (_, part) => (typeof part === 'number' ? String(part) : part));

/** A list of now with what its user has added and taken out of any that he knew. */
function withEntries(stored: unknown[], known: unknown[][], held: unknown[]): unknown[] {
  const isTakenOut = (entry: unknown) =>
    !held.includes(entry) && known.some((list) => list.includes(entry));
  const isAdded = (entry: unknown) =>
    !stored.includes(entry) && known.some((list) => !list.includes(entry));
  return [...stored.filter((entry) => !isTakenOut(entry)), ...held.filter(isAdded)];
}
