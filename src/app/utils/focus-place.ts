import { DestroyRef, afterEveryRender, inject } from '@angular/core';

/** What has the focus, then all that it lies in. */
export type FocusPlace = readonly (HTMLElement | SVGElement)[];

/** Elements that have the focus for others, which are gone or disabled. */
const standIns = new WeakMap<Element, FocusPlace>();

export function focusPlace(): FocusPlace {
  let element = document.activeElement;
  const lost = element && standIns.get(element);
  if (lost) return lost;
  const place: (HTMLElement | SVGElement)[] = [];
  for (; element && element !== document.body; element = element.parentElement) {
    place.push(element as HTMLElement);
  }
  return place;
}

/**
 * Gives the focus back or, where its element is gone or disabled, to what is left around it: to a
 * control close by that is marked `data-heir`, else to the whole, from where the tab key goes on.
 */
export function returnFocus(place: FocusPlace): void {
  const [owner, ...around] = place;
  if (!owner) return;
  if (isThere(owner)) owner.focus();
  if (document.activeElement === owner) return;
  for (const [distance, element] of around.entries()) {
    if (!isThere(element)) continue;
    const heir = distance < 2 && element.querySelector<HTMLElement>('[data-heir]:enabled');
    if (heir) heir.focus();
    else standIn(element, place);
    if (element.contains(document.activeElement)) return;
  }
}

export function isFocusLost(): boolean {
  const element = document.activeElement;
  return !element || element === document.body || standIns.has(element);
}

/**
 * A press on a button that thereby goes away or is disabled doesn't throw a keyboard user back to
 * the start of the page, or past the form that came in its place.
 */
export function keepFocus(): void {
  let place: FocusPlace = [];
  const stop = new AbortController();
  const options = { capture: true, signal: stop.signal };
  window.addEventListener('focusin', () => (place = focusPlace()), options);
  // A click beside everything takes the focus away on purpose.
  window.addEventListener('pointerdown', () => (place = []), options);
  inject(DestroyRef).onDestroy(() => stop.abort());

  afterEveryRender(() => {
    const [owner] = place;
    const now = document.activeElement;
    if (!owner || (now !== owner && !isFocusLost())) return;
    const hasStandIn = !!now && standIns.has(now);
    if (isThere(owner) === hasStandIn) returnFocus(place);
  });
}

const isThere = (element: Element) => element.isConnected && !element.matches(':disabled');

function standIn(element: HTMLElement | SVGElement, place: FocusPlace): void {
  const isLent = !element.hasAttribute('tabindex');
  if (isLent) element.tabIndex = -1;
  standIns.set(element, place);
  const end = () => {
    standIns.delete(element);
    if (isLent) element.removeAttribute('tabindex');
  };
  element.addEventListener('blur', end, { once: true });
  element.focus({ preventScroll: true });
  if (document.activeElement !== element) end();
}
