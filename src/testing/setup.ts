// The tests' browser has no modal dialogs: opening one shows it, without keeping the focus inside.
HTMLDialogElement.prototype.showModal ??= function (this: HTMLDialogElement) {
  this.open = true;
};
