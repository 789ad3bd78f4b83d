import { HashLocationStrategy } from '@angular/common';
import { DestroyRef, ElementRef, Injectable, inject } from '@angular/core';

import { PageLayers } from './page-layers';
import { ignoreSecondPress } from './second-press';

/**
 * What lies over the page has an entry of its own in the history, after that of the page. It shows
 * nothing else than the page once that is gone, so nobody may come to rest there.
 */
const isLayers = () => !!history.state?.isCovered;

let openLayers = 0;
/** A reload keeps the entry, though not what it stood for: the one before shows the same. */
let reloaded = isLayers() && location.href;
/** The user is on his way to a later page. Not every browser tells. */
let goesOn = false;
window.navigation?.addEventListener('currententrychange', ({ from }) => {
  const { canGoForward, currentEntry } = navigation;
  goesOn = canGoForward && from.index < currentEntry!.index;
});

window.addEventListener(
  'popstate',
  (event) => {
    const isNowhere = isLayers() || location.href === reloaded;
    reloaded = false;
    if (!isNowhere || openLayers) return;
    // The page that follows is the first that anybody hears of.
    event.stopImmediatePropagation();
    if (goesOn) history.forward();
    else history.back();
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
 * the page. Call what it returns for every other way to close it.
 */
export function closedByBack(close: () => void): () => void {
  if (!isLayers()) history.pushState({ ...history.state, isCovered: true }, '');
  openLayers++;
  const host: HTMLElement = inject(ElementRef).nativeElement;
  const layers = inject(PageLayers);
  let isClosing = false;
  const leave = () => {
    if (isLayers()) return;
    const above = layers.topmost();
    if (isClosing || !above || host.contains(above)) return close();
    // What lies over it goes first.
    history.forward();
    above.dispatchEvent(new Event('cancel', { cancelable: true }));
  };
  window.addEventListener('popstate', leave);
  inject(DestroyRef).onDestroy(() => {
    openLayers--;
    window.removeEventListener('popstate', leave);
    // It was closed along with its surroundings.
    if (isLayers() && !isClosing) history.back();
  });
  return () => {
    if (isClosing) return;
    isClosing = true;
    ignoreSecondPress();
    history.back();
  };
}
