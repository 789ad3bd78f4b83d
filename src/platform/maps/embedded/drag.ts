import type { Px } from '../types';
import type { Stage } from './stage';

/** Less than this is a shaky click. */
export const DRAG_PX = 4;

/** All in pixels of the stage. */
export interface Drag {
  move(to: Px): void;
  end(): void;
}

/**
 * Calls `start` when the pointer is pressed on the element. With an answer the drag is the
 * element's own and the map stays where it is; without one the map has it.
 */
export function onDrag(
  element: Element & GlobalEventHandlers,
  stage: () => Stage,
  start: (at: Px) => Drag | undefined,
): void {
  let held = false;
  element.addEventListener('pointerdown', (down: PointerEvent) => {
    const drag = down.button === 0 ? start(stage().fromEvent(down)) : undefined;
    held = !!drag;
    if (!drag) return;
    down.stopPropagation();
    element.setPointerCapture(down.pointerId);
    let moved = false;
    const move = (event: PointerEvent) => {
      const { clientX, clientY } = event;
      moved ||= Math.hypot(clientX - down.clientX, clientY - down.clientY) > DRAG_PX;
      if (moved) drag.move(stage().fromEvent(event));
    };
    element.addEventListener('pointermove', move);
    element.addEventListener(
      'lostpointercapture',
      () => {
        element.removeEventListener('pointermove', move);
        if (moved) drag.end();
      },
      { once: true },
    );
  });
  // The browser tells of the same press again, in older words that Leaflet hears too.
  for (const name of ['mousedown', 'touchstart']) {
    element.addEventListener(name, (event) => held && event.stopPropagation(), { passive: true });
  }
}
