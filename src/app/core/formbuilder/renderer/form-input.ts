import { computed, Directive, input } from '@angular/core';
import type { FormControl, FormGroup } from '@angular/forms';

import type { VkInput } from '../form';

/** What the renderer hands to each input component. */
@Directive()
export abstract class FormInput {
  readonly elem = input.required<VkInput>();
  readonly parentGroup = input.required<FormGroup>();
  /** The id that the label points at. */
  readonly inputId = input('');

  protected readonly control = computed(
    () => this.parentGroup().controls[this.elem().key] as FormControl,
  );
}
