/*
 * Picks the component for one input by its type and lets the outlet create it with the inputs it
 * needs.
 */
import { NgComponentOutlet } from '@angular/common';
import { ChangeDetectionStrategy, Component, computed, inject, input } from '@angular/core';
import type { FormGroup } from '@angular/forms';

import type { VkInput } from '../form';
import { InputResolverService } from './input-resolver.service';

@Component({
  selector: 'vk-input-generator',
  imports: [NgComponentOutlet],
  template: '<ng-container *ngComponentOutlet="component(); inputs: inputs()" />',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class InputGeneratorComponent {
  private readonly resolver = inject(InputResolverService);

  readonly input = input.required<VkInput>();
  readonly parentGroup = input.required<FormGroup>();
  readonly inputId = input('');

  /**
   * Null for a type without a component, such as "password"; the outlet then creates nothing.
   */
  protected readonly component = computed(() => this.resolver.resolveByName(this.input().type));
  /**
   * The outlet sets these by name, so the keys must match the inputs of `FormInput`.
   */
  protected readonly inputs = computed(() => ({
    elem: this.input(),
    parentGroup: this.parentGroup(),
    inputId: this.inputId(),
  }));
}
