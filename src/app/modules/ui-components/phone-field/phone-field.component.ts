import { ChangeDetectionStrategy, Component, computed, input, signal } from '@angular/core';
import { FormsModule, type ValidationErrors, type Validator } from '@angular/forms';

import { FormField, asFormField } from '../form-field';
import { type PhoneNumber, joinPhone, maskPhone, onlyDigits, splitPhone } from './phone-number';

const LENGTH = 10;

/**
 * A phone number with its country code. The control holds the stored form, "+91-9810012345", or an
 * empty text. A stored number that nobody touches goes back as it came and is never refused.
 */
@Component({
  selector: 'vk-phone-field',
  imports: [FormsModule],
  providers: [asFormField(() => PhoneFieldComponent)],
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
        #box
        type="tel"
        name="mobile"
        class="form-control"
        autocomplete="tel-national"
        [id]="id()"
        [disabled]="isDisabled()"
        [value]="maskPhone(number().digits)"
        (input)="type(box, $event)"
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

  protected readonly maskPhone = maskPhone;
  protected readonly number = signal<PhoneNumber>({ code: '', digits: '' });
  /** A stored code that is not offered stays choosable. */
  protected readonly offered = computed(() => [
    ...new Set([...this.codes(), this.number().code].filter(Boolean)),
  ]);
  private isChanged = false;
  /** What was written, and how it shows. */
  private stored = { text: '', number: '' };

  writeValue(value: string | null): void {
    this.isChanged = false;
    const { code, digits } = splitPhone(value);
    const fallback = !value || this.codes().length === 1 ? this.codes()[0] : '';
    const number = { code: code || fallback, digits };
    this.number.set(number);
    this.stored = { text: value ?? '', number: joinPhone(number) };
  }

  validate(): ValidationErrors | null {
    const { code, digits } = this.number();
    if (!this.isChanged || !digits) return null;
    return code && digits.length === LENGTH ? null : { phone: true };
  }

  protected change(part: Partial<PhoneNumber>): void {
    const before = this.number();
    const number = { ...before, ...part };
    if (joinPhone(number) === joinPhone(before)) return;
    this.number.set(number);
    const { text, number: shown } = this.stored;
    this.isChanged = joinPhone(number) !== shown;
    // A code alone is no number yet: the form counts as untouched.
    if (!before.digits && !number.digits) return;
    this.emit(this.isChanged ? (number.digits ? joinPhone(number) : '') : text);
  }

  protected type(box: HTMLInputElement, event: Event): void {
    const { inputType = '', data } = event as InputEvent;
    const old = this.number().digits;
    let digits = onlyDigits(box.value);
    // Counted in digits, so that it keeps its place whatever the mask puts between them.
    let caret = onlyDigits(box.value.slice(0, box.selectionStart ?? undefined)).length;

    const isWhole = onlyDigits(data ?? '').length >= LENGTH;
    if (digits.length > LENGTH && (isWhole || digits.length > old.length)) {
      if (digits.slice(0, caret - 1) + digits.slice(caret) === old) {
        // There is no room for one more.
        digits = old;
        caret--;
      } else {
        // The browser filled in a whole number, or the clipboard of a phone's keyboard did.
        this.take(isWhole ? data! : box.value);
        digits = this.number().digits;
        caret = digits.length;
      }
    } else if (digits === old && inputType.startsWith('deleteContent')) {
      // Only a bracket or hyphen went: the digit beside it is meant.
      if (inputType.endsWith('Backward')) caret--;
      if (caret >= 0) digits = old.slice(0, caret) + old.slice(caret + 1);
    }

    this.change({ digits });
    box.value = maskPhone(digits);
    const place = new RegExp(`^(\\D*\\d){${Math.max(0, caret)}}`).exec(box.value)?.[0].length ?? 0;
    box.setSelectionRange(place, place);
  }

  protected paste(event: ClipboardEvent): void {
    const text = event.clipboardData?.getData('text') ?? '';
    if (onlyDigits(text).length < LENGTH) return;
    event.preventDefault();
    this.take(text);
  }

  /** Numbers come with blanks, brackets and zeros, and often with their country code. */
  private take(text: string): void {
    const all = onlyDigits(text).replace(/^0+/, '');
    const code = this.offered().find((offered) => onlyDigits(offered) + all.slice(-LENGTH) === all);
    this.change(code ? { code, digits: all.slice(-LENGTH) } : { digits: all });
  }
}
