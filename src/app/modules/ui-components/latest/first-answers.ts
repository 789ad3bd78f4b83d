import { type Signal, linkedSignal } from '@angular/core';

import type { Latest } from './latest';

/**
 * Whether the choices of a form have come, or failed to. It stays true while one of them is asked
 * for again: that has a sign of its own.
 */
export function firstAnswers(
  requests: () => readonly Pick<Latest<never, unknown>, 'state'>[],
): Signal<boolean> {
  return linkedSignal<boolean, boolean>({
    source: () => requests().every(({ state }) => state() !== 'loading'),
    computation: (haveEnded, before) => haveEnded || !!before?.value,
  });
}
