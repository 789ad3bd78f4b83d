import {
  booleanAttribute,
  ChangeDetectionStrategy,
  Component,
  effect,
  ElementRef,
  inject,
  input,
} from '@angular/core';

/**
 * A button whose work takes time: `<button type="submit" class="btn" [vkBusy]="isSubmitting()">`. It
 * can't be pressed meanwhile. While a submit button is busy, so is its form: what somebody typed
 * then would be lost.
 */
@Component({
  selector: 'button[vkBusy]',
  template: `
    @if (vkBusy()) {
      <span class="spinner-border spinner-border-sm me-1" aria-hidden="true"></span>
    }
    <ng-content />
  `,
  host: { '[attr.aria-busy]': 'vkBusy() || null', '[disabled]': 'vkBusy() || disabled()' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class BusyButtonComponent {
  readonly vkBusy = input(false, { transform: booleanAttribute });
  readonly disabled = input(false, { transform: booleanAttribute });

  constructor() {
    const button: HTMLButtonElement = inject(ElementRef).nativeElement;
    effect(() => {
      const isSending = button.type === 'submit' && this.vkBusy();
      button.form?.toggleAttribute('inert', isSending);
    });
  }
}
