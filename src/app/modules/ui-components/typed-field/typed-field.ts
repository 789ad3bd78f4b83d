import { Directive, signal } from '@angular/core';
import type { ValidationErrors, Validator } from '@angular/forms';

import { FormField } from '../form-field';

/** A value that the user types as a text of many possible forms; `vk-typed-field` draws it. */
@Directive()
export abstract class TypedField<Value> extends FormField<Value | null> implements Validator {
  protected readonly value = signal<Value | null>(null);
  protected readonly text = signal('');

  /** Null: it can't be read. */
  protected abstract read(text: string): Value | null;
  protected abstract write(value: Value): string;

  /** A text that can't be read is refused; whether one is wanted, and which, the form checks. */
  validate(): ValidationErrors | null {
    return this.text().trim() && this.value() === null ? { unreadable: true } : null;
  }

  protected type(text: string): void {
    this.value.set(this.read(text));
    this.text.set(text);
    this.emit(this.value());
  }

  /** Leaving the field writes what was typed as all others are written. */
  protected leave(): void {
    if (this.value() !== null) this.show(this.value());
    this.touched();
  }

  protected change(value: Value): void {
    this.show(value);
    this.emit(value);
  }

  protected show(value: Value | null): void {
    this.value.set(value);
    this.text.set(value === null ? '' : this.write(value));
  }
}
