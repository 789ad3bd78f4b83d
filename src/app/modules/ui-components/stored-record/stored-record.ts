import { EMPTY, type Observable, concatMap, filter } from 'rxjs';

import { type Latest, latest } from '../latest/latest';

/**
 * The record behind an edit form. `ask` reads it and fills the form, which then counts as unchanged.
 *
 *     readonly driver = inject(FormBuilderService).build(DRIVER_FORM);
 *     readonly stored = storedRecord({
 *       form: this.driver,
 *       read: (driverId: Id) => this.client.fetchOne(driverId),
 *       values: ({ name, rfid }) => ({ name, rfid }),
 *     });
 *
 * In the template the form stands in `@if (stored.value())`, and `vk-no-record` in its `@else`.
 */
export function storedRecord<Question, Stored extends object, Values extends object>(options: {
  form: { reset(values: Partial<Values>): void };
  /** Most services answer with a list of one. */
  read: (question: Question) => Observable<Stored | Stored[] | null | undefined>;
  /** What the form shows of the record; nothing for one that can't be edited. */
  values: (stored: Stored) => Partial<Values> | null | undefined;
}): Latest<Question | null, Stored> {
  return latest((question: Question | null) => {
    // Opened by its address, a form may have nothing to edit.
    if (question === null) return EMPTY;
    return options.read(question).pipe(
      concatMap((found) => [found ?? []].flat().slice(0, 1) as Stored[]),
      filter((stored) => {
        const values = options.values(stored);
        if (!values) return false;
        // A drop-down would be blank for null, and shows its "Select" for the empty text.
        const known = Object.entries(values).filter(([, value]) => value !== null);
        options.form.reset(Object.fromEntries(known) as never);
        return true;
      }),
    );
  });
}
