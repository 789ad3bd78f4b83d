import { ChangeDetectionStrategy, Component, input } from '@angular/core';

/** Submit button of the sign-in forms: its word on wide windows, an arrow on narrow ones. */
@Component({
  selector: 'button[vkSignIn]',
  template: `
    @if (busy()) {
      <span class="spinner-border spinner-border-sm" aria-hidden="true"></span>
    } @else {
      <i class="fa fa-arrow-right onlymobile" aria-hidden="true"></i>
    }
    <span><ng-content /></span>
  `,
  // Hidden from the eye alone: the word stays the button's name.
  styles: `
    @media (max-width: 1025px) {
      span:not(.spinner-border) {
        position: absolute;
        width: 1px;
        height: 1px;
        overflow: hidden;
        clip-path: inset(50%);
      }
    }
  `,
  host: {
    type: 'submit',
    class: 'btn btn-primary btn-login',
    '[attr.aria-busy]': 'busy() || null',
    '[disabled]': 'busy() || disabled()',
  },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class SignInButtonComponent {
  readonly busy = input(false);
  readonly disabled = input(false);
}
