import { DestroyRef, Directive, ElementRef, afterNextRender, inject, output } from '@angular/core';

import { PageLayers, focusPlace, ignoreSecondPress, isSending, returnFocus } from '../../../utils';

/**
 * Makes a dialog lie over the page for as long as its element exists: the host decides what Escape
 * does. Then the focus goes back to where it was.
 */
@Directive({
  selector: 'dialog[vkLayer]',
  host: {
    // One Escape may ask all dialogs to close: only the topmost hears of it.
    '[attr.closedby]': 'layers.topmost() === dialog ? null : "none"',
    '(cancel)': 'escape($event)',
    '(close)': 'show()',
  },
})
export class LayerDirective {
  protected readonly dialog: HTMLDialogElement = inject(ElementRef).nativeElement;
  protected readonly layers = inject(PageLayers);

  /** The user pressed Escape. */
  readonly dismissed = output<void>();

  constructor() {
    const opener = focusPlace();
    afterNextRender(() => {
      ignoreSecondPress();
      this.show();
      this.layers.add(this.dialog);
    });
    inject(DestroyRef).onDestroy(() => {
      this.layers.remove(this.dialog);
      returnFocus(opener);
    });
  }

  /** Opens the dialog; also again, as the browser closes it by itself on a second Escape. */
  protected show(): void {
    this.dialog.showModal();
  }

  protected escape(event: Event): void {
    // A file chooser that is called off says so to all around its field.
    if (event.target !== this.dialog) return;
    event.preventDefault();
    if (!isSending(this.dialog)) this.dismissed.emit();
  }
}
