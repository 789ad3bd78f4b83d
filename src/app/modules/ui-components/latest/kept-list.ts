import { type Signal, linkedSignal } from '@angular/core';

import type { Latest } from './latest';

/** The rows of the last good answer: they stay while the list is read anew, and when that fails. */
export function keptList<Row>({
  state,
  value,
}: Pick<Latest<never, Row[]>, 'state' | 'value'>): Signal<Row[]> {
  return linkedSignal<Row[] | undefined, Row[]>({
    source: () => (state() === 'empty' ? [] : value()),
    computation: (rows, last) => rows ?? last?.value ?? [],
  }).asReadonly();
}
