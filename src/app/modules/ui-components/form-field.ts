import { type Provider, type Type, forwardRef, signal } from '@angular/core';
import { type ControlValueAccessor, NG_VALIDATORS, NG_VALUE_ACCESSOR } from '@angular/forms';

/** What every field of our own shares in a reactive form. */
export abstract class FormField<Value> implements ControlValueAccessor {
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

/** Makes a component the field of its form control, and its check one of the control's. */
export function asFormField(field: () => Type<unknown>): Provider[] {
  const useExisting = forwardRef(field);
  return [
    { provide: NG_VALUE_ACCESSOR, useExisting, multi: true },
    { provide: NG_VALIDATORS, useExisting, multi: true },
  ];
}
