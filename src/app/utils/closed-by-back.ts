import { DestroyRef, inject } from '@angular/core';

/** Two presses on one spot within this time are meant as one. */
const DOUBLE_PRESS_MS = 500;
const SPOT_PX = 24;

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

/** It would go to what has been below. */
function ignoreSecondPress({ clientX, clientY }: MouseEvent): void {
  const over = new AbortController();
  const ignore = (event: MouseEvent) => {
    if (Math.hypot(event.clientX - clientX, event.clientY - clientY) > SPOT_PX) return;
    event.preventDefault();
    event.stopPropagation();
  };
  document.addEventListener('click', ignore, { signal: over.signal, capture: true });
  setTimeout(() => over.abort(), DOUBLE_PRESS_MS);
}
