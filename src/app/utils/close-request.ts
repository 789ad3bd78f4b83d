interface CloseWatcher {
  onclose: () => void;
  destroy: () => void;
}
/** Not every browser has it, nor do the compiler's types. */
const { CloseWatcher } = window as { CloseWatcher?: new () => CloseWatcher };

/** How to close what lies over the page, the topmost last. */
const open: (() => void)[] = [];
/** The topmost dialog: `vkLayer` marks those below. It lies above all of it and hears of Escape itself. */
const topDialog = () => document.querySelector('dialog:not([closedby])');
/** An unfolded menu, list or calendar goes first, as by Escape. A phone's Back is no key to hear of. */
const OPEN_PANEL = '.dropdown-menu.show, .ng-select-opened, [popover=""]:popover-open';
const ESCAPE = { key: 'Escape', bubbles: true };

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
      const dialog = topDialog();
      const panel = document.querySelector(OPEN_PANEL);
      // The browser asks what came up last, and all at once if something refuses for long.
      if (dialog) dialog.dispatchEvent(new Event('cancel', { cancelable: true }));
      else if (panel) panel.dispatchEvent(new KeyboardEvent('keydown', ESCAPE));
      else open.at(-1)!();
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
    if (event.key !== 'Escape' || topDialog()) return;
    // An open drop-down list keeps it.
    setTimeout(() => event.defaultPrevented || open.at(-1)?.());
  };
  window.addEventListener('keydown', press, { capture: true });
}
