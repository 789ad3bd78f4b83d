import { ChangeDetectionStrategy, Component, computed, input, signal } from '@angular/core';
import { FormsModule, type ValidationErrors, type Validator } from '@angular/forms';
import { NgxMaskDirective, provideNgxMask } from 'ngx-mask';

import { FormField, asFormField } from '../form-field';
import { type PhoneNumber, joinPhone, splitPhone } from './phone-number';

const LENGTH = 10;
const MASK = '(000)-000-0000';

/**
 * A phone number with its country code. The control holds the stored form, "+91-9810012345", or an
 * empty text. A stored number that nobody touches goes back as it came and is never refused.
 */
@Component({
  selector: 'vk-phone-field',
  imports: [FormsModule, NgxMaskDirective],
  providers: [provideNgxMask(), asFormField(() => PhoneFieldComponent)],
  template: `
    <div class="input-group">
      <select
        class="form-select"
        aria-label="Country code"
        [disabled]="isDisabled()"
        [ngModel]="number().code"
        [ngModelOptions]="{ standalone: true }"
        (ngModelChange)="change({ code: $event })"
        (blur)="touched()"
      >
        @if (!number().code) {
          <option value=""></option>
        }
        @for (code of offered(); track code) {
          <option [value]="code">{{ code }}</option>
        }
      </select>
      <input
        type="tel"
        class="form-control"
        autocomplete="tel-national"
        [mask]="mask()"
        [id]="inputId()"
        [disabled]="isDisabled()"
        [ngModel]="number().digits"
        [ngModelOptions]="{ standalone: true }"
        (ngModelChange)="change({ digits: $event })"
        (paste)="paste($event)"
        (blur)="touched()"
      />
    </div>
  `,
  styles: `
    .form-select {
      flex: 0 0 5.25rem;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class PhoneFieldComponent extends FormField<string> implements Validator {
  readonly codes = input(['+91', '+1', '+234']);
  /** For the label's `for`. */
  readonly inputId = input.required<string>();

  protected readonly number = signal<PhoneNumber>({ code: '', digits: '' });
  /** A stored code that is not offered stays choosable. */
  protected readonly offered = computed(() => [
    ...new Set([...this.codes(), this.number().code].filter(Boolean)),
  ]);
  /** Has room for all digits of a stored number: the mask would cut off what goes beyond it. */
  protected readonly mask = signal(MASK);
  private isChanged = false;
  private stored = '';

  writeValue(value: string | null): void {
    this.stored = value ?? '';
    this.isChanged = false;
    const number = splitPhone(value);
    const fallback = !this.stored || this.codes().length === 1 ? this.codes()[0] : '';
    this.number.set({ ...number, code: number.code || fallback });
    this.mask.set(MASK.padEnd(MASK.length + number.digits.length - LENGTH, '0'));
  }

  validate(): ValidationErrors | null {
    const { code, digits } = this.number();
    if (!this.isChanged || !digits) return null;
    return code && digits.length === LENGTH ? null : { phone: true };
  }

  protected change(part: Partial<PhoneNumber>): void {
    const number = { ...this.number(), ...part };
    if (joinPhone(number) === joinPhone(this.number())) return;
    this.number.set(number);
    this.isChanged = true;
    this.emit(number.digits ? joinPhone(number) : '');
  }

  /** Numbers come with blanks, brackets and often their country code. */
  protected paste(event: ClipboardEvent): void {
    const text = event.clipboardData?.getData('text') ?? '';
    const all = text.replace(/[^\d+]/g, '');
    const code = this.offered().find((offered) => all.startsWith(offered)) ?? '';
    const digits = all
      .slice(code.length)
      .replace(/\D/g, '')
      .replace(/^0+(?=\d{10}$)/, '');
    if (digits.length !== LENGTH) return;
    event.preventDefault();
    this.change({ digits, ...(code && { code }) });
  }
}
