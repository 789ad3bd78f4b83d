import { DRAG_PX } from './drag';
import { isForMap } from './press-nearest';

/** A new element inside `parent`. */
export function add<K extends keyof HTMLElementTagNameMap>(
  parent: Element,
  tag: K,
  className: string,
): HTMLElementTagNameMap[K] {
  const element = document.createElement(tag);
  element.className = className;
  parent.append(element);
  return element;
}

export const svgElement = <K extends keyof SVGElementTagNameMap>(tag: K) =>
  document.createElementNS('http://www.w3.org/2000/svg', tag);

/** What begins on this element is its own: the map neither drags, zooms nor takes a click. */
export function keepFromMap(element: Element): void {
  // The map below listens to one or the other of the first three, as the browser has them.
  for (const name of ['pointerdown', 'mousedown', 'touchstart', 'dblclick', 'wheel']) {
    const keep = (event: Event) => !isForMap(event) && event.stopPropagation();
    element.addEventListener(name, keep, { passive: true });
  }
}

/** Browsers end a drag with a click. Inside this element none comes through. */
export function noClickAfterDrag(element: Element): void {
  let pressed: { x: number; y: number } | undefined;
  element.addEventListener(
    'pointerdown',
    (event) =>
      (pressed = { x: (event as PointerEvent).clientX, y: (event as PointerEvent).clientY }),
    { capture: true },
  );
  element.addEventListener(
    'click',
    (event) => {
      const { clientX, clientY, detail } = event as MouseEvent;
      // Clicks made by the keyboard have no detail and no place.
      if (!detail || !pressed) return;
      if (Math.hypot(clientX - pressed.x, clientY - pressed.y) > DRAG_PX) event.stopPropagation();
    },
    { capture: true },
  );
}
