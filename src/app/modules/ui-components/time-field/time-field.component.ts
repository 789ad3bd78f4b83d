import { ChangeDetectionStrategy, Component } from '@angular/core';

import { readTime } from '../date-field/date-text';
import { asFormField } from '../form-field';
import { TypedField } from '../typed-field/typed-field';
import { TypedFieldComponent } from '../typed-field/typed-field.component';

/**
 * A time of day on the 24-hour clock, typed as "14:30", "1430" or "2.30". The control holds "14:30"
 * or an empty text; what is no time stays in it as it was typed, and makes it invalid.
 */
@Component({
  selector: 'vk-time-field',
  imports: [TypedFieldComponent],
  providers: [asFormField(() => TimeFieldComponent)],
  template: `
    <vk-typed-field
      digits
      placeholder="HH:mm"
      problem="This is no time. Write it like 14:30."
      [id]="id()"
      [text]="text()"
      [isRefused]="!!validate()"
      [isDisabled]="isDisabled()"
      (typed)="type($event)"
      (left)="leave()"
    />
  `,
  styles: ':host { display: block; }',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class TimeFieldComponent extends TypedField<string> {
  protected readonly read = readTime;
  protected readonly write = (time: string) => time;

  writeValue(value: string | null): void {
    this.show(value || null);
  }

  override registerOnChange(emit: (value: string | null) => void): void {
    super.registerOnChange((time) => emit(time ?? this.text().trim()));
  }
}
