import { HashLocationStrategy } from '@angular/common';
import { DestroyRef, Injectable, inject } from '@angular/core';

import { ignoreSecondPress } from './second-press';

/**
 * What lies over the page has an entry of its own in the history, after that of the page. It shows
 * nothing else than the page once that is gone, so nobody may come to rest there.
 */
const isLayers = () => !!history.state?.isCovered;

let openLayers = 0;
/** A reload keeps the entry, though not what it stood for: the one before shows the same. */
let reloaded = isLayers() && location.href;

window.addEventListener('popstate', () => {
  const isNowhere = isLayers() || location.href === reloaded;
  reloaded = false;
  if (isNowhere && !openLayers) history.back();
});

/** The router's way to the history. */
@Injectable()
export class PageHistory extends HashLocationStrategy {
  /** The next page takes the place of a layer's entry. */
  override pushState(state: object, title: string, path: string, query: string): void {
    reloaded = false;
    if (isLayers()) super.replaceState(state, title, path, query);
    else super.pushState(state, title, path, query);
  }

  /** The router may hold what it knows of an entry that was passed by. */
  override replaceState(state: object, title: string, path: string, query: string): void {
    super.replaceState({ ...state, isCovered: isLayers() }, title, path, query);
  }
}

/**
 * Lets the browser's Back, on a phone a gesture, close what lies over the page instead of leaving
 * the page. Call what it returns for every other way to close it, with the press if there was one.
 */
export function closedByBack(close: () => void): (press?: MouseEvent) => void {
  if (!isLayers()) history.pushState({ ...history.state, isCovered: true }, '');
  openLayers++;
  window.addEventListener('popstate', close);
  inject(DestroyRef).onDestroy(() => {
    openLayers--;
    window.removeEventListener('popstate', close);
    // It was closed along with its surroundings.
    if (isLayers() && !isClosing) history.back();
  });
  let isClosing = false;
  return (press) => {
    if (isClosing) return;
    isClosing = true;
    if (press) ignoreSecondPress(press);
    history.back();
  };
}
