/** Marks the buttons on a map that are there to be dragged. */
export const GRIP = 'data-grip';

/** A fingertip can't tell two points apart that are this near. */
const TIP_PX = 8;

/** A finger that rolls no further has tapped. Beyond it drags. */
export const TAP_PX = 12;

const wholes = new WeakMap<Element, object>();

/** A shape moves with its grips, a road with its own. What lies in a part belongs to it too. */
export function isPartOf(whole: object, part: Element): void {
  wholes.set(part, whole);
}

function wholeOf(element: Element | null): object | undefined {
  return element ? (wholes.get(element) ?? wholeOf(element.parentElement)) : undefined;
}

const meantForMap = new WeakSet<Event>();

/** A finger has begun to move the map, whatever lies below it. */
export const isForMap = (event: Event) => meantForMap.has(event);

export interface Finger {
  /** What a finger takes along: the last thing that was tapped or drawn. */
  holds?: object;
}

/**
 * Grips are large, for a finger, and lie over each other. The one that is meant is the nearest one,
 * whichever lies on top and whatever it belongs to: it gets the press. A finger also swipes over
 * them to move the map, so it takes along only what it holds, be it under something else.
 */
export function pressNearest(map: HTMLElement): Finger {
  const finger: Finger = {};
  /** None while the map is meant. */
  let meant: Element | undefined;
  /** None while there are two fingers. */
  let down: PointerEvent | undefined;
  let isPassedOn = false;
  const on = <E extends Event>(name: string, run: (event: E) => void) =>
    map.addEventListener(name, run as EventListener, { capture: true });

  const nearest = (press: MouseEvent, tipPx = 0) => {
    const pressed = press.target as Element;
    if (!isGrip(pressed)) return pressed;
    return nearestTo(press, [...map.querySelectorAll(`[${GRIP}]`)], tipPx);
  };
  const held = (press: PointerEvent) => {
    const parts = document
      .elementsFromPoint(press.clientX, press.clientY)
      .filter((part) => finger.holds && wholeOf(part) === finger.holds);
    const grips = parts.filter(isGrip);
    return grips.length ? nearestTo(press, grips) : parts[0];
  };

  on('pointerdown', (press: PointerEvent) => {
    if (!press.isTrusted) return;
    const pressed = press.target as Element;
    const isFinger = press.pointerType === 'touch' && !!wholeOf(pressed);
    down = press.isPrimary ? press : undefined;
    if (down) meant = isFinger ? held(press) : nearest(press);
    else meant = isFinger ? undefined : pressed;
    isPassedOn = !!meant && meant !== pressed;
    if (meant === pressed) return;
    press.stopPropagation();
    if (!meant) return;
    if (isGrip(meant)) (meant as HTMLElement).focus({ preventScroll: true });
    meant.dispatchEvent(new PointerEvent(press.type, press));
  });
  // The same press in older words, which would give the focus back.
  on('mousedown', (event) => {
    if (!isPassedOn) return;
    event.stopPropagation();
    event.preventDefault();
  });
  on('touchstart', (event: TouchEvent) => {
    if (!meant) meantForMap.add(event);
    else if (isPassedOn && event.touches.length === 1) event.stopPropagation();
  });
  // Not "click": browsers leave that out when a drag follows the tap at once.
  on('pointerup', (up: PointerEvent) => {
    if (!down || Math.hypot(up.clientX - down.clientX, up.clientY - down.clientY) > TAP_PX) return;
    if ((down.target as Element).closest('[data-slot]')) return;
    // A stop's circle lies below the corridor, which can be tapped elsewhere too.
    finger.holds = wholeOf(nearest(down, TIP_PX));
  });
  return finger;
}

const isGrip = (element: Element) => element.hasAttribute(GRIP);

/** Of those within `tipPx` it is the lowest one. */
function nearestTo({ clientX, clientY }: MouseEvent, grips: Element[], tipPx = 0): Element {
  const away = (grip: Element) => {
    const { left, top, width, height } = grip.getBoundingClientRect();
    return Math.max(tipPx, Math.hypot(left + width / 2 - clientX, top + height / 2 - clientY));
  };
  return grips
    .map((grip) => ({ grip, px: away(grip) }))
    .reduce((best, other) => (other.px < best.px ? other : best)).grip;
}
