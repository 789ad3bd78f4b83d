import { DestroyRef, type Signal, inject, signal } from '@angular/core';

/** Whether the window is as the query says, such as "(max-width: 767px)". Follows its size. */
export function mediaQuery(query: string): Signal<boolean> {
  const list = matchMedia(query);
  const matches = signal(list.matches);
  const follow = () => matches.set(list.matches);
  list.addEventListener('change', follow);
  inject(DestroyRef).onDestroy(() => list.removeEventListener('change', follow));
  return matches.asReadonly();
}
