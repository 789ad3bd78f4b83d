import type { FormControl } from '@angular/forms';

/**
 * Takes the blanks away that people type or paste around a text, and those within a number, before
 * anything is checked: "Ravi ", "98100 12345". While somebody types, the box keeps them.
 */
export function withoutBlanks<Control extends FormControl>(
  control: Control,
  isNumber = false,
): Control {
  const { setValue } = control;
  control.setValue = (value, options) => {
    // What a program sets, such as a stored record, stays as it is.
    if (typeof value === 'string' && options?.emitModelToViewChange === false) {
      const holdsLetters = /\p{L}/u.test(value);
      value = isNumber && !holdsLetters ? value.replace(/\s/g, '') : value.trim();
    }
    setValue.call(control, value, options);
  };
  return control;
}
