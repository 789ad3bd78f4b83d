import { DestroyRef, inject } from '@angular/core';

import { ignoreSecondPress } from './second-press';

/**
 * Lets the browser's Back, on a phone a gesture, close what lies over the page instead of leaving
 * the page. Call what it returns for every other way to close it, with the press if there was one.
 */
export function closedByBack(close: () => void): (press?: MouseEvent) => void {
  // The page gets a second entry in the history, which a reload keeps.
  if (!history.state?.isCovered) history.pushState({ ...history.state, isCovered: true }, '');
  window.addEventListener('popstate', close);
  inject(DestroyRef).onDestroy(() => {
    window.removeEventListener('popstate', close);
    // What was closed along with its surroundings leaves no entry that leads nowhere.
    if (history.state?.isCovered && !isClosing) history.back();
  });
  let isClosing = false;
  return (press) => {
    if (isClosing) return;
    isClosing = true;
    if (press) ignoreSecondPress(press);
    history.back();
  };
}
