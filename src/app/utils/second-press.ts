/** Two presses on one spot within this time are meant as one. */
const DOUBLE_PRESS_MS = 500;
const SPOT_PX = 24;

let last: MouseEvent | undefined;
window.addEventListener('click', (press) => (last = press), { capture: true });

/**
 * After a press that changed what lies under the pointer: the second one of a double press would
 * close what the first one has opened, or answer its question.
 */
export function ignoreSecondPress(): void {
  // A press by key lies nowhere.
  if (!last?.detail) return;
  const { clientX, clientY, timeStamp } = last;
  const over = new AbortController();
  const ignore = (press: MouseEvent) => {
    const isNear = Math.hypot(press.clientX - clientX, press.clientY - clientY) <= SPOT_PX;
    if (press.detail && isNear && press.timeStamp - timeStamp < DOUBLE_PRESS_MS) {
      press.preventDefault();
      press.stopPropagation();
    } else {
      over.abort();
    }
  };
  document.addEventListener('click', ignore, { signal: over.signal, capture: true });
}
