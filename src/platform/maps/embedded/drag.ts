import type { Px } from '../types';
import { TAP_PX, isForMap } from './press-nearest';
import type { Stage } from './stage';

/** Less than this is a shaky click. */
export const DRAG_PX = 4;

/** Which way the arrow keys move a handle. */
export const ARROWS: Record<string, [x: number, y: number] | undefined> = {
  ArrowLeft: [-1, 0],
  ArrowRight: [1, 0],
  ArrowUp: [0, -1],
  ArrowDown: [0, 1],
};

/**
 * Follows a pressed pointer. `end` gets where it let go, or null if that was no drag: the pointer
 * stayed where it was, it was taken away, or a second finger came, and then it is the map that is
 * meant.
 */
export function followPointer(
  element: Element,
  down: PointerEvent,
  move: (event: PointerEvent) => void,
  end: (event: PointerEvent | null) => void,
): void {
  const over = new AbortController();
  const { signal } = over;
  const on = (name: string, run: (event: PointerEvent) => void) =>
    element.addEventListener(name, run as EventListener, { signal });
  const dragPx = down.pointerType === 'touch' ? TAP_PX : DRAG_PX;
  let moved = false;
  const finish = (event: PointerEvent | null) => {
    over.abort();
    end(moved ? event : null);
  };
  element.setPointerCapture(down.pointerId);
  on('pointermove', (event) => {
    const { clientX, clientY } = event;
    moved ||= Math.hypot(clientX - down.clientX, clientY - down.clientY) > dragPx;
    if (moved) move(event);
  });
  on('pointerup', finish);
  on('pointercancel', () => finish(null));
  const touched = ({ touches }: TouchEvent) => touches.length > 1 && finish(null);
  addEventListener('touchstart', touched, { signal, capture: true, passive: true });
}

/** All in pixels of the stage. */
export interface Drag {
  move(to: Px): void;
  end(): void;
  /** The map was meant: nothing has moved. */
  back(): void;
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
    const isFirst = down.button === 0 && down.isPrimary;
    const drag = isFirst ? start(stage().fromEvent(down)) : undefined;
    held = !!drag;
    if (!drag) return;
    down.stopPropagation();
    const move = (event: PointerEvent) => drag.move(stage().fromEvent(event));
    followPointer(element, down, move, (event) => (event ? drag.end() : drag.back()));
  });
  // The browser tells of the same press again, in older words that Leaflet hears too.
  for (const name of ['mousedown', 'touchstart']) {
    const keep = (event: Event) => held && !isForMap(event) && event.stopPropagation();
    element.addEventListener(name, keep, { passive: true });
  }
}
