import {
  Directive,
  type Provider,
  type Type,
  computed,
  forwardRef,
  inject,
  input,
  signal,
} from '@angular/core';
import { type ControlValueAccessor, NG_VALIDATORS, NG_VALUE_ACCESSOR } from '@angular/forms';

import { FieldComponent } from './form-parts/field.component';

let count = 0;

/** What every field of our own shares in a reactive form. */
@Directive()
export abstract class FormField<Value> implements ControlValueAccessor {
  /** For a label's `for`. Inside a `vk-field` there is no need for it. */
  readonly inputId = input<string>();

  private readonly frame = inject(FieldComponent, { optional: true });
  private readonly ownId = `form-field-${++count}`;
  protected readonly id = computed(() => this.inputId() ?? this.frame?.for() ?? this.ownId);
  protected readonly isDisabled = signal(false);
  protected emit: (value: Value) => void = () => undefined;
  protected touched: () => void = () => undefined;

  abstract writeValue(value: unknown): void;

  registerOnChange(emit: (value: Value) => void): void {
    this.emit = emit;
  }

  registerOnTouched(touched: () => void): void {
    this.touched = touched;
  }

  setDisabledState(isDisabled: boolean): void {
    this.isDisabled.set(isDisabled);
  }
}

/** Makes a component the field of its form control. */
export function asPlainField(field: () => Type<unknown>): Provider {
  return { provide: NG_VALUE_ACCESSOR, useExisting: forwardRef(field), multi: true };
}

/** The same, and the component's check is one of the control's. */
export function asFormField(field: () => Type<unknown>): Provider[] {
  return [
    asPlainField(field),
    { provide: NG_VALIDATORS, useExisting: forwardRef(field), multi: true },
  ];
}
