import { Injectable } from '@angular/core';
import { FormControl, FormGroup } from '@angular/forms';
import { defer, type Observable, of } from 'rxjs';

import type { Form, FormOf, FormValues } from './form';
import { validatorsFor } from './validators-for';
import { withoutBlanks } from './without-blanks';

@Injectable({ providedIn: 'root' })
export class FormBuilderService {
  /**
   * A new form. Every value starts as the empty text, and is that again after a `reset`. Passwords,
   * which have "password" in their key, keep their blanks.
   */
  build<Values extends object = FormValues>({ elements }: Form<Values>): FormOf<Values> {
    const controls: Record<string, FormControl> = {};
    for (const { key, active, type, ...rules } of elements) {
      if (active) {
        const validators = validatorsFor({ ...rules, email: type === 'email' });
        const control = new FormControl('', { nonNullable: true, validators });
        const isPassword = /password/i.test(key);
        controls[key] = isPassword ? control : withoutBlanks(control, type === 'number');
      }
    }
    return new FormGroup(controls) as unknown as FormOf<Values>;
  }

  /** The same as a stream: a new form at each subscription, delivered at once. */
  getReactiveForm<Values extends object = FormValues>(
    definition: Form<Values>,
  ): Observable<FormOf<Values>> {
    return defer(() => of(this.build(definition)));
  }
}
