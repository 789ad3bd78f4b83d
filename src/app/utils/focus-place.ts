import { DestroyRef, afterEveryRender, inject } from '@angular/core';

/** What has the focus, then all that it lies in. */
export type FocusPlace = readonly HTMLElement[];

/** Elements that have the focus for others, which are gone or locked. */
const standIns = new WeakMap<Element, FocusPlace>();

/** What stood below the rows that had the focus. */
const followers = new WeakMap<Element, HTMLElement | null>();

export function focusPlace(element = document.activeElement): FocusPlace {
  const lost = element && standIns.get(element);
  if (lost) return lost;
  const row = element?.closest('[data-record]');
  if (row) followers.set(row, row.nextElementSibling as HTMLElement | null);
  const place = [];
  for (; element && element !== document.body; element = element.parentElement) {
    place.push(element as HTMLElement);
  }
  return place;
}

/**
 * Gives the focus back, also to an element that was drawn anew. Where it is gone or disabled, what is
 * left around it gets the focus: a control close by that is marked `data-heir`, the row that took the
 * place of its own, or the whole, from where the tab key goes on.
 */
export function returnFocus(place: FocusPlace): void {
  const owner = ownerOf(place);
  // Safari gives pressed buttons no focus, but a region around them: the user is somewhere in it.
  owner?.focus({ preventScroll: owner.hasAttribute('tabindex') });
  if (document.activeElement === owner) return;
  const next = followerOf(place);
  if (next) return standIn(next, place);
  // A row had it in place of its button, and takes it as little by itself.
  for (const [distance, element] of place.entries()) {
    if (!isThere(element)) continue;
    const heir = distance < 3 && element.querySelector<HTMLElement>('[data-heir]:enabled');
    if (heir) heir.focus();
    else standIn(element, place);
    if (element.contains(document.activeElement)) return;
  }
}

function isFocusLost(): boolean {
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
    const [owner] = place;
    const now = document.activeElement;
    if (!owner || (now !== owner && !isFocusLost())) return;
    const hasStandIn = !!now && standIns.has(now);
    if (hasStandIn ? ownerOf(place) : !isThere(owner)) returnFocus(place);
  });
}

/**
 * What has the focus in this place. An element that was drawn anew has the same name and belongs to
 * the same record. Where that isn't certain there is none: two vehicles may be called "Bus".
 */
function ownerOf([owner, ...around]: FocusPlace): HTMLElement | undefined {
  if (!owner || owner.isConnected) return owner && isThere(owner) ? owner : undefined;
  const name = nameOf(owner);
  const left = name && around.find((element) => element.isConnected);
  if (!left) return undefined;
  const likes = [...left.querySelectorAll<HTMLElement>(owner.localName)].filter(
    (like) =>
      nameOf(like) === name &&
      recordOf(like) === recordOf(owner) &&
      // What opened a form may be called like the button that sends it.
      like.getAttribute('type') === owner.getAttribute('type'),
  );
  return likes.length === 1 && isThere(likes[0]) ? likes[0] : undefined;
}

function followerOf([owner]: FocusPlace): HTMLElement | undefined {
  const row = owner?.closest('[data-record]');
  const next = row && !row.isConnected && followers.get(row);
  return next && isThere(next) ? next : undefined;
}

/** Rows of lists say whose they are. */
const recordOf = (element: HTMLElement) =>
  element.closest<HTMLElement>('[data-record]')?.dataset['record'];

const nameOf = ({ ariaLabel, title, textContent }: HTMLElement) =>
  ariaLabel || title || textContent;

const isThere = (element: Element) =>
  element.isConnected && !element.matches(':disabled, [inert], [inert] *');

function standIn(element: HTMLElement, place: FocusPlace): void {
  if (standIns.has(element)) return;
  standIns.set(element, place);
  beginAt(element, () => standIns.delete(element));
}

/** From there the tab key goes on and a screen reader reads, also where nothing takes the focus. */
export function beginAt(element: HTMLElement, left?: () => void): void {
  const isLent = !element.hasAttribute('tabindex');
  if (isLent) element.tabIndex = -1;
  const end = () => {
    left?.();
    if (isLent) element.removeAttribute('tabindex');
  };
  element.addEventListener('blur', end, { once: true });
  element.focus({ preventScroll: true });
  if (document.activeElement !== element) end();
}
