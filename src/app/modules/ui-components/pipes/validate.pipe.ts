import { Pipe, type PipeTransform } from '@angular/core';
import type { FormGroup } from '@angular/forms';

// Both are true while the hint of a control stays hidden. The form remains the same object when
// its state changes, hence `pure: false`.

/** False when a control lacks its value and the user has begun to fill in the form. */
@Pipe({ name: 'validateRequired', pure: false })
export class ValidateRequiredPipe implements PipeTransform {
  transform(form: FormGroup, name: string): boolean {
    return form.pristine || !form.controls[name].hasError('required');
  }
}

/** False when a control's value doesn't match its pattern and the user has changed the form. */
@Pipe({ name: 'validateRegex', pure: false })
export class ValidateRegexPipe implements PipeTransform {
  transform(form: FormGroup, name: string): boolean {
    return form.pristine || !form.controls[name].hasError('pattern');
  }
}
