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

window.addEventListener(
  'popstate',
  (event) => {
    const isNowhere = isLayers() || location.href === reloaded;
    reloaded = false;
    if (!isNowhere || openLayers) return;
    // The page that follows is the first that anybody hears of.
    event.stopImmediatePropagation();
    history.back();
  },
  { capture: true },
);

/** The router's way to the history: the next page takes the place of a layer's entry. */
@Injectable()
export class PageHistory extends HashLocationStrategy {
  override pushState(state: object, title: string, path: string, query: string): void {
    reloaded = false;
    if (isLayers()) this.replaceState(state, title, path, query);
    else super.pushState(state, title, path, query);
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
