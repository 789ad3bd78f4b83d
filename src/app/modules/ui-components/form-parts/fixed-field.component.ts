import { ChangeDetectionStrategy, Component, input } from '@angular/core';

let count = 0;

/** A value among the fields of a form that can't be changed there. */
@Component({
  selector: 'vk-fixed-field',
  template: `
    <label class="form-label" [for]="id">{{ label() }}</label>
    <input type="text" class="form-control" readonly [id]="id" [value]="value() ?? ''" />
  `,
  styles: ':host { display: block; margin-bottom: 1rem; }',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class FixedFieldComponent {
  readonly label = input.required<string>();
  readonly value = input.required<string | null | undefined>();

  protected readonly id = `fixed-field-${++count}`;
}
