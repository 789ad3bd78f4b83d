import { ChangeDetectorRef, effect, inject, untracked } from '@angular/core';

/**
 * A choice goes with its record, which others may remove: no command could name it any more. What was
 * never listed stays, and nothing goes while nobody knows what there is: `listed` is undefined then.
 */
export function dropGone(
  listed: () => readonly unknown[] | undefined,
  held: () => readonly unknown[],
  keep: (kept: unknown[]) => void,
): void {
  const changes = inject(ChangeDetectorRef);
  let before: readonly unknown[] = [];
  effect(() => {
    const now = listed();
    if (!now) return;
    const here = new Set(now);
    const gone = new Set(before.filter((value) => !here.has(value)));
    before = now;
    untracked(() => {
      const kept = held().filter((value) => !gone.has(value));
      if (kept.length === held().length) return;
      keep(kept);
      // The form around it may be invalid now.
      changes.markForCheck();
    });
  });
}
