import {
  ChangeDetectionStrategy,
  Component,
  booleanAttribute,
  computed,
  input,
  linkedSignal,
  output,
} from '@angular/core';
import { FormsModule } from '@angular/forms';

import { BusyButtonComponent } from '../form-parts/busy-button.component';
import { PictureButtonComponent } from '../form-parts/picture-button.component';
import type { Latest } from '../latest/latest';
import { LoadStateComponent } from '../load-state/load-state.component';
import type { Choice } from './choice';
import { SearchSelectComponent } from './search-select.component';

type List = Latest<void, Choice[]>;

/** What is attached to a record, and a drop-down to attach more. The screen sends the changes. */
@Component({
  selector: 'vk-attachments',
  imports: [
    BusyButtonComponent,
    FormsModule,
    LoadStateComponent,
    PictureButtonComponent,
    SearchSelectComponent,
  ],
  templateUrl: './attachments.component.html',
  styleUrl: './attachments.component.scss',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class AttachmentsComponent {
  readonly of = input.required<List>();
  /** All that could be attached. */
  readonly all = input.required<List>();
  /** What one of them is called, such as "Fence". */
  readonly kind = input.required<string>();
  /** Stands beside each name. */
  readonly badge = input('');
  readonly isSubmitting = input(false, { transform: booleanAttribute });
  readonly attach = output<Choice['value']>();
  readonly detach = output<Choice['value']>();

  protected readonly id = computed(() => `attach-${this.kind()}`);
  /** Ids come as numbers and as text. */
  protected readonly free = computed(() => {
    const taken = new Set(
      this.of()
        .value()
        ?.map(({ value }) => String(value)),
    );
    return (this.all().value() ?? []).filter(({ value }) => !taken.has(String(value)));
  });
  protected readonly chosen = linkedSignal<unknown, Choice['value']>({
    source: this.free,
    computation: () => null,
  });
}
