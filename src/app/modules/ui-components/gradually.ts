import { type Signal, computed, effect, linkedSignal } from '@angular/core';

/** What a slow laptop draws of a list with two lines a row before it is due to answer a key. */
const IN_A_FRAME = 8;

/**
 * The first of these at once, the others a few in each frame. Drawn in one go, a long list would
 * keep a phone from answering the finger.
 */
export function gradually<T>(all: Signal<readonly T[]>): Signal<readonly T[]> {
  const count = linkedSignal<readonly T[], number>({
    source: all,
    // A list that takes another one's place is as long as that: whoever has scrolled stays there.
    computation: (_, last) => (last?.source.length ? last.value : IN_A_FRAME),
  });
  effect((onCleanup) => {
    if (count() >= all().length) return;
    const frame = requestAnimationFrame(() =>
      setTimeout(() => count.update((shown) => shown + IN_A_FRAME)),
    );
    onCleanup(() => cancelAnimationFrame(frame));
  });
  return computed(() => all().slice(0, count()));
}
