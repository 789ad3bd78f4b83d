import { Injectable, type Type } from '@angular/core';

import { CheckboxComponent, FileComponent } from './blank-inputs';
import type { FormInput } from './form-input';
import { NumberComponent } from './number.component';
import { SelectComponent } from './select.component';
import { DateComponent, EmailComponent, TextAreaComponent, TextComponent } from './text-boxes';

/** The component that shows an input, by the `type` in its definition. */
export const InputBeans: Readonly<Record<string, string | undefined>> = {
  checkbox: 'CheckboxComponent',
  date: 'DateComponent',
  email: 'EmailComponent',
  file: 'FileComponent',
  number: 'NumberComponent',
  select: 'SelectComponent',
  text: 'TextComponent',
  textarea: 'TextAreaComponent',
};

// Spelt out as keys, since a production build shortens the names of classes.
const FORM_INPUTS_LIST = new Map<string | undefined, Type<FormInput>>(
  Object.entries({
    CheckboxComponent,
    DateComponent,
    EmailComponent,
    FileComponent,
    NumberComponent,
    SelectComponent,
    TextComponent,
    TextAreaComponent,
  }),
);

@Injectable({ providedIn: 'root' })
export class InputResolverService {
  resolveByName(type = ''): Type<FormInput> | null {
    return FORM_INPUTS_LIST.get(InputBeans[type]) ?? null;
  }
}
