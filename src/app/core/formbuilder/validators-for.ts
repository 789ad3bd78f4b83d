/*
 * Turns the rules of an input into Angular validators, leaving out those that aren't set.
 */
import { type ValidatorFn, Validators } from '@angular/forms';

export interface ValidationRules {
  required?: boolean;
  regex?: string | RegExp;
  email?: boolean;
}

export function validatorsFor({ required, regex, email }: ValidationRules): ValidatorFn[] {
  const validators: ValidatorFn[] = [];
  if (required) validators.push(Validators.required);
  // An empty text counts as no rule and adds nothing.
  if (regex) validators.push(Validators.pattern(regex));
  if (email) validators.push(Validators.email);
  return validators;
}
