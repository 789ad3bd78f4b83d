interface CloseWatcher {
  onclose: () => void;
  destroy: () => void;
}
/** Not every browser has it, nor do the compiler's types. */
const { CloseWatcher } = window as { CloseWatcher?: new () => CloseWatcher };

/**
 * Runs `close` when the user wants to close what lies over the page: by Escape, and where the browser
 * tells of it by a phone's Back. What refuses is asked again. Call what it returns once that is gone.
 */
export function onCloseRequest(close: () => void): () => void {
  if (!CloseWatcher) return onEscape(close);
  let watcher: CloseWatcher;
  const watch = () => {
    watcher = new CloseWatcher();
    watcher.onclose = () => {
      watch();
      close();
    };
  };
  watch();
  return () => watcher.destroy();
}

function onEscape(close: () => void): () => void {
  const press = (event: KeyboardEvent) => {
    // A dialog above hears of the key by itself.
    if (event.key !== 'Escape' || document.querySelector('dialog[open]')) return;
    // An open drop-down list keeps it.
    setTimeout(() => event.defaultPrevented || close());
  };
  window.addEventListener('keydown', press, { capture: true });
  return () => window.removeEventListener('keydown', press, { capture: true });
}
