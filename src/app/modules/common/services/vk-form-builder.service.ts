import { Injectable } from '@angular/core';
import { type AbstractControl, FormControl, FormGroup } from '@angular/forms';
import { defer, type Observable, of } from 'rxjs';

import { validatorsFor } from '../../../core/formbuilder/validators-for';
import { withoutBlanks } from '../../../core/formbuilder/without-blanks';

/** Describes one control, or a nested group of them. */
export type ControlConfig =
  | { TYPE: 'CONTROL'; KEY: string; REQUIRED?: boolean; PATTERN?: string | RegExp }
  | { TYPE: 'GROUP'; KEY: string; CONTROLS: ControlConfig[] };

type Controls = Record<string, AbstractControl>;

@Injectable({ providedIn: 'root' })
export class VkFormBuilderService {
  /** A new form at each subscription, delivered at once. Every value starts as null. */
  getForm(list: ControlConfig[]): Observable<FormGroup> {
    return defer(() => {
      const form = this.getFormGroup(list);
      form.reset();
      return of(form);
    });
  }

  /** Every value starts as the empty text. */
  getFormGroup(list: ControlConfig[]): FormGroup {
    return new FormGroup(this.getControlList(list));
  }

  getControlList(list: ControlConfig[]): Controls {
    const controls: Controls = {};
    for (const config of list) {
      if (config.TYPE === 'CONTROL') {
        const rules = { required: config.REQUIRED, regex: config.PATTERN };
        controls[config.KEY] = withoutBlanks(new FormControl('', validatorsFor(rules)));
      } else if (config.TYPE === 'GROUP') {
        controls[config.KEY] = this.getFormGroup(config.CONTROLS);
      }
    }
    return controls;
  }
}
