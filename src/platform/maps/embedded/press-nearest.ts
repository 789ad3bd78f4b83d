/** Marks the buttons on a map that are there to be dragged. */
export const GRIP = 'data-grip';

/**
 * Grips are large, for a finger, and lie over each other. The one that is meant is the nearest one,
 * whichever lies on top and whatever it belongs to: it gets the press.
 */
export function pressNearest(pane: HTMLElement): void {
  let isPassedOn = false;
  const on = <E extends Event>(name: string, run: (event: E) => void) =>
    pane.addEventListener(name, run as EventListener, { capture: true });

  on('pointerdown', (press: PointerEvent) => {
    if (!press.isTrusted) return;
    const pressed = press.target as Element;
    const nearest =
      press.isPrimary && pressed.hasAttribute(GRIP) ? nearestTo(press, pane) : pressed;
    isPassedOn = nearest !== pressed;
    if (!isPassedOn) return;
    press.stopPropagation();
    (nearest as HTMLElement).focus({ preventScroll: true });
    nearest.dispatchEvent(new PointerEvent(press.type, press));
  });
  // The same press in older words, which would give the focus back.
  on('mousedown', (event) => {
    if (!isPassedOn) return;
    event.stopPropagation();
    event.preventDefault();
  });
  on('touchstart', (event: TouchEvent) => {
    if (isPassedOn && event.touches.length === 1) event.stopPropagation();
  });
}

function nearestTo({ clientX, clientY }: PointerEvent, pane: HTMLElement): Element {
  const away = (grip: Element) => {
    const { left, top, width, height } = grip.getBoundingClientRect();
    return Math.hypot(left + width / 2 - clientX, top + height / 2 - clientY);
  };
  return [...pane.querySelectorAll(`[${GRIP}]`)]
    .map((grip) => ({ grip, px: away(grip) }))
    .reduce((best, other) => (other.px < best.px ? other : best)).grip;
}
