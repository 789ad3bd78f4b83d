/** Two presses on one spot within this time are meant as one. */
const DOUBLE_PRESS_MS = 500;
const SPOT_PX = 24;

let last: MouseEvent | undefined;
window.addEventListener('click', (press) => (last = press), { capture: true });

/**
 * After a press that changed what lies under the pointer: the second one of a double press would
 * close what the first one has opened, or answer its question. Without a press it is the last one.
 */
export function ignoreSecondPress(press = last): void {
  const age = press ? performance.now() - press.timeStamp : Infinity;
  // A press by key lies nowhere.
  if (!press?.detail || age > DOUBLE_PRESS_MS) return;
  const { clientX, clientY } = press;
  const over = new AbortController();
  const ignore = (event: MouseEvent) => {
    const isSecond = Math.hypot(event.clientX - clientX, event.clientY - clientY) <= SPOT_PX;
    if (event.detail && isSecond) {
      event.preventDefault();
      event.stopPropagation();
    } else {
      over.abort();
    }
  };
  document.addEventListener('click', ignore, { signal: over.signal, capture: true });
  setTimeout(() => over.abort(), DOUBLE_PRESS_MS - age);
}
