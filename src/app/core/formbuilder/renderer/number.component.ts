import { ChangeDetectionStrategy, Component } from '@angular/core';
import { ReactiveFormsModule } from '@angular/forms';

import { FormInput } from './form-input';

@Component({
  selector: 'vk-number',
  imports: [ReactiveFormsModule],
  // The type stands in the markup: only then does the form receive numbers.
  template: `<input
    type="number"
    class="form-control form-control-sm"
    [id]="inputId()"
    [name]="elem().key"
    [formControl]="control()"
    [attr.aria-describedby]="inputId() + '-hint'"
  />`,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class NumberComponent extends FormInput {}
