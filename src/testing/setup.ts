// On a busy machine the tests are slow: late is no fault here.
vi.setConfig({ testTimeout: 30_000 });

// The tests' browser has neither modal dialogs nor popovers. Here a dialog opens without keeping
// the focus inside, and popovers always show.
HTMLDialogElement.prototype.showModal ??= function (this: HTMLDialogElement) {
  this.open = true;
};
HTMLElement.prototype.showPopover ??= () => undefined;
HTMLElement.prototype.hidePopover ??= () => undefined;
// Nor does it lay anything out.
globalThis.ResizeObserver ??= class {
  observe = () => undefined;
  unobserve = () => undefined;
  disconnect = () => undefined;
};
// Its window is a wide one.
globalThis.matchMedia ??= () =>
  Object.assign(new EventTarget(), { matches: false }) as MediaQueryList;
