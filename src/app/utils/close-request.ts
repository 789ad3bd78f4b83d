interface CloseWatcher {
  onclose: () => void;
  destroy: () => void;
}
/** Not every browser has it, nor do the compiler's types. */
const { CloseWatcher } = window as { CloseWatcher?: new () => CloseWatcher };

/** How to close what lies over the page, the topmost last. */
const open: (() => void)[] = [];
/** A dialog lies above all of it, and hears of the user's wish by itself. */
const isCovered = () => !!document.querySelector('dialog');

/**
 * Runs `close` when the user wants to close what lies over the page: by Escape, and where the browser
 * tells of it by a phone's Back. What refuses is asked again. Call what it returns once that is gone.
 */
export function onCloseRequest(close: () => void): () => void {
  open.push(close);
  let watcher: CloseWatcher | undefined;
  const watch = () => {
    if (!CloseWatcher) return;
    watcher = new CloseWatcher();
    watcher.onclose = () => {
      watch();
      // What refuses for long is asked together with all beneath it.
      if (!isCovered()) open.at(-1)!();
    };
  };
  watch();
  return () => {
    open.splice(open.indexOf(close), 1);
    watcher?.destroy();
  };
}

if (!CloseWatcher) {
  const press = (event: KeyboardEvent) => {
    if (event.key !== 'Escape' || isCovered()) return;
    // An open drop-down list keeps it.
    setTimeout(() => event.defaultPrevented || open.at(-1)?.());
  };
  window.addEventListener('keydown', press, { capture: true });
}
