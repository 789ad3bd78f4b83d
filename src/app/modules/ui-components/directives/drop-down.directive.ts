import 'bootstrap/js/src/dropdown.js';

import { Directive } from '@angular/core';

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
  },
})
export class DropDownDirective {}
