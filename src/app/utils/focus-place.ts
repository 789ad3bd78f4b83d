import { DestroyRef, afterEveryRender, inject } from '@angular/core';

/** What has the focus, then all that it lies in, each with its place among its neighbours. */
export type FocusPlace = readonly { element: HTMLElement | SVGElement; index: number }[];

/** Elements that have the focus for others, which are gone or locked. */
const standIns = new WeakMap<Element, FocusPlace>();

export function focusPlace(): FocusPlace {
  let element = document.activeElement;
  const lost = element && standIns.get(element);
  if (lost) return lost;
  const place = [];
  for (; element && element !== document.body; element = element.parentElement) {
    const index = [...(element.parentElement?.children ?? [])].indexOf(element);
    place.push({ element: element as HTMLElement, index });
  }
  return place;
}

/**
 * Gives the focus back or, where its element is gone or disabled, to its like in the same place, as
 * in a list that was read again. Else what is left around it gets the focus: a control close by that
 * is marked `data-heir`, or the whole, from where the tab key goes on.
 */
export function returnFocus(place: FocusPlace): void {
  const owner = ownerOf(place);
  owner?.focus();
  if (document.activeElement === owner) return;
  for (const [distance, { element }] of place.slice(1).entries()) {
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
  let isByKey = false;
  const stop = new AbortController();
  const options = { capture: true, signal: stop.signal };
  const note = (byKey: boolean) => {
    if (byKey !== isByKey) place = byKey ? focusPlace() : [];
    isByKey = byKey;
  };
  window.addEventListener('keydown', () => note(true), options);
  // Whoever points needs no focus, and a page that is scrolled must not jump back to it.
  window.addEventListener('pointerdown', () => note(false), options);
  window.addEventListener('focusin', () => (place = isByKey ? focusPlace() : []), options);
  inject(DestroyRef).onDestroy(() => stop.abort());

  afterEveryRender(() => {
    if (!place.length) return;
    const now = document.activeElement;
    const hasStandIn = !!now && standIns.has(now);
    if (now !== place[0].element && !isFocusLost()) return;
    if (hasStandIn ? ownerOf(place) : !isThere(place[0].element)) returnFocus(place);
  });
}

function ownerOf(place: FocusPlace): HTMLElement | SVGElement | null {
  if (!place.length) return null;
  const [{ element: owner }] = place;
  if (owner.isConnected) return isThere(owner) ? owner : null;
  const left = place.findIndex(({ element }) => element.isConnected);
  let like: Element | undefined = place[left]?.element;
  for (const { element, index } of place.slice(0, Math.max(left, 0)).reverse()) {
    like = like?.children[index];
    if (like?.tagName !== element.tagName) return null;
  }
  const isLike = like && isThere(like) && like.textContent === owner.textContent;
  return isLike ? (like as HTMLElement) : null;
}

const isThere = (element: Element) =>
  element.isConnected && !element.matches(':disabled, [inert], [inert] *');

function standIn(element: HTMLElement | SVGElement, place: FocusPlace): void {
  if (standIns.has(element)) return;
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
