const STILL_PX = 5;

/** Calls `act` for a click or a key on a thing on the map, but not where a drag of the map ends. */
export function onTap(element: HTMLElement, act: (event: MouseEvent) => void): void {
  let from = { x: 0, y: 0 };
  element.addEventListener('pointerdown', ({ clientX: x, clientY: y }) => (from = { x, y }));
  element.addEventListener('click', (event) => {
    event.stopPropagation();
    const byKey = event.detail === 0;
    if (byKey || Math.hypot(event.clientX - from.x, event.clientY - from.y) < STILL_PX) act(event);
  });
  element.addEventListener('dblclick', (event) => event.stopPropagation());
}

/**
 * Follows the pointer from its press until it lets go. `end` gets where that was, or null when the
 * pointer stayed where it was or was taken away.
 */
export function followPointer(
  element: Element,
  down: PointerEvent,
  move: (event: PointerEvent) => void,
  end: (event: PointerEvent | null) => void,
): void {
  const over = new AbortController();
  const on = (name: string, run: (event: PointerEvent) => void) =>
    element.addEventListener(name, run as EventListener, { signal: over.signal });
  element.setPointerCapture(down.pointerId);
  on('pointermove', move);
  on('pointerup', (event) => {
    over.abort();
    const far = Math.hypot(event.clientX - down.clientX, event.clientY - down.clientY) >= STILL_PX;
    end(far ? event : null);
  });
  on('pointercancel', () => {
    over.abort();
    end(null);
  });
}
