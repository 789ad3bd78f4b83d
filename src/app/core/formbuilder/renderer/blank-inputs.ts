import { ChangeDetectionStrategy, Component } from '@angular/core';

import { FormInput } from './form-input';

// Definitions may name these two types. They have no box yet, so their cell holds the label alone.

@Component({
  selector: 'vk-checkbox',
  template: '',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class CheckboxComponent extends FormInput {}

@Component({
  selector: 'vk-file',
  template: '',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class FileComponent extends FormInput {}
