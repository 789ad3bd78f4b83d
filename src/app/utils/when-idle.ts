/** Runs something that can wait, once the page is at rest. */
export function whenIdle(run: () => void): void {
  // Not every browser can tell when it is idle.
  if ('requestIdleCallback' in window) requestIdleCallback(run, { timeout: 2000 });
  else setTimeout(run, 500);
}
