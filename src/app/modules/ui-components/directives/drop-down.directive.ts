import 'bootstrap/js/src/dropdown.js';

import { Directive, ElementRef, inject } from '@angular/core';

// Bootstrap takes Escape also where it has nothing to close.
const CLOSED = '[data-bs-toggle][aria-expanded="false"]';
window.addEventListener(
  'keydown',
  (event) => {
    const isClosed = (event.target as Element).matches(CLOSED);
    if (event.key === 'Escape' && isClosed) event.stopPropagation();
  },
  { capture: true },
);

/**
 * The toggle of a menu: it opens the `dropdown-menu` beside it. Both stand in an element of class
 * `dropdown`. A click elsewhere or on an item closes the menu; arrow keys and Escape work.
 */
@Directive({
  selector: '[vkDropDown]',
  host: {
    // The older name, which tenants' stylesheets may know, and the one that Bootstrap reads.
    'data-toggle': 'dropdown',
    'data-bs-toggle': 'dropdown',
    'aria-haspopup': 'true',
    'aria-expanded': 'false',
    '(hide.bs.dropdown)': 'takeFocus()',
  },
})
export class DropDownDirective {
  private readonly toggle: HTMLElement = inject(ElementRef).nativeElement;

  /** The chosen item had it, and is about to be hidden. */
  protected takeFocus(): void {
    if (this.toggle.parentElement?.contains(document.activeElement)) this.toggle.focus();
  }
}
