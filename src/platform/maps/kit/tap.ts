import { DRAG_PX } from '../embedded/drag';

/** Calls `act` for a click or a key on a thing on the map, but not where a drag of the map ends. */
export function onTap(element: HTMLElement, act: (event: MouseEvent) => void): void {
  let from = { x: 0, y: 0 };
  element.addEventListener('pointerdown', ({ clientX: x, clientY: y }) => (from = { x, y }));
  element.addEventListener('click', (event) => {
    event.stopPropagation();
    const byKey = event.detail === 0;
    if (byKey || Math.hypot(event.clientX - from.x, event.clientY - from.y) <= DRAG_PX) act(event);
  });
  element.addEventListener('dblclick', (event) => event.stopPropagation());
}
