import { DestroyRef, inject } from '@angular/core';

type Start = () => Promise<void>;
type Ask = (start: Start) => Promise<void> | void;

const askNobody: Ask = (start) => start();
let ask = askNobody;

/** Has every new start decided by somebody, until the result is called. */
export function askBeforeStart(by: Ask): () => void {
  ask = by;
  return () => (ask = askNobody);
}

const changes = new Set<() => boolean>();

/** For a screen with changes that no form counts as such: those on a map, say. */
export function watchChanges(areThere: () => boolean): void {
  changes.add(areThere);
  inject(DestroyRef).onDestroy(() => changes.delete(areThere));
}

export const hasChanges = () => [...changes].some((areThere) => areThere());

/**
 * Loads the page once more. Browsers never ask again for code that failed to come, and a newer
 * version has other files.
 */
export async function startAnew(): Promise<void> {
  await ask(reload);
}

/** While no server answers, the page stays: there would be none. */
async function reload(): Promise<void> {
  const answer = await fetch('index.html').catch(() => null);
  if (!answer?.ok) {
    const detail = 'Please check your connection and try again.';
    throw { summary: 'No answer from the server', detail };
  }
  location.reload();
}
