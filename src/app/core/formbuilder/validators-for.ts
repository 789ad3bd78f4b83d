import { type ValidatorFn, Validators } from '@angular/forms';

export interface ValidationRules {
  required?: boolean;
  regex?: string | RegExp;
  email?: boolean;
}

export function validatorsFor({ required, regex, email }: ValidationRules): ValidatorFn[] {
  const validators: ValidatorFn[] = [isNumber];
  if (required) validators.push(Validators.required);
  if (regex) validators.push(Validators.pattern(regex));
  if (email) validators.push(Validators.email);
  return validators;
}

/** A number field holds NaN where its text is no number. */
const isNumber: ValidatorFn = ({ value }) => (Number.isNaN(value) ? { number: true } : null);
