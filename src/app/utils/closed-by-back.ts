import { DestroyRef, inject } from '@angular/core';

/**
 * Lets the browser's Back, on a phone a gesture, close what lies over the page instead of leaving
 * the page. Call what it returns for every other way to close it.
 */
export function closedByBack(close: () => void): () => void {
  // The page gets a second entry in the history, which a reload keeps.
  if (!history.state?.isCovered) history.pushState({ ...history.state, isCovered: true }, '');
  window.addEventListener('popstate', close);
  inject(DestroyRef).onDestroy(() => window.removeEventListener('popstate', close));
  return () => history.back();
}
