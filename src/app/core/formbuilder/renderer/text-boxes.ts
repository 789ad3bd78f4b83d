/*
 * Four inputs that share one template and get their control and id from `FormInput`. They differ
 * in selector and in `type`.
 */
import { ChangeDetectionStrategy, Component } from '@angular/core';
import { ReactiveFormsModule } from '@angular/forms';

import { FormInput } from './form-input';

@Component({
  selector: 'vk-text',
  imports: [ReactiveFormsModule],
  templateUrl: './text-box.html',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class TextComponent extends FormInput {
  /**
   * The wider type is needed for `EmailComponent`: were it inferred as "text" alone, the override
   * with "email" would not compile.
   */
  protected readonly type: 'text' | 'email' = 'text';
}

/**
 * A subclass inherits the inputs and members but not the component's template or imports, so these
 * are repeated.
 */
@Component({
  selector: 'vk-text-area',
  imports: [ReactiveFormsModule],
  templateUrl: './text-box.html',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class TextAreaComponent extends TextComponent {}

@Component({
  selector: 'vk-date',
  imports: [ReactiveFormsModule],
  templateUrl: './text-box.html',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class DateComponent extends TextComponent {}

@Component({
  selector: 'vk-email',
  imports: [ReactiveFormsModule],
  templateUrl: './text-box.html',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class EmailComponent extends TextComponent {
  protected override readonly type = 'email';
}
