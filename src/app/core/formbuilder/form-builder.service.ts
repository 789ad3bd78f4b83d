import { Injectable } from '@angular/core';
import { FormControl, FormGroup } from '@angular/forms';
import { defer, Observable, of } from 'rxjs';

import { Form, FormOf, FormValues } from './form';
import { validatorsFor } from './validators-for';

@Injectable({ providedIn: 'root' })
export class FormBuilderService {
  /** A new form at each subscription, delivered at once. Every value starts as the empty text. */
  getReactiveForm<Values extends object = FormValues>(
    definition: Form<Values>,
  ): Observable<FormOf<Values>> {
    return defer(() => of(build(definition)));
  }
}

function build<Values extends object>({ elements }: Form<Values>): FormOf<Values> {
  const controls: Record<string, FormControl> = {};
  for (const { key, active, type, ...rules } of elements) {
    if (active) {
      controls[key] = new FormControl('', validatorsFor({ ...rules, email: type === 'email' }));
    }
  }
  return new FormGroup(controls) as unknown as FormOf<Values>;
}
