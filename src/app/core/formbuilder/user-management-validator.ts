import type { AbstractControl, ValidationErrors } from '@angular/forms';

/** Checks a repeated password against the control `password` beside it. */
export function UserManagementValidator(repeated: AbstractControl): ValidationErrors | null {
  if (!repeated.value?.length) return { required: true };
  return repeated.value === repeated.parent?.get('password')?.value ? null : { pattern: true };
}
