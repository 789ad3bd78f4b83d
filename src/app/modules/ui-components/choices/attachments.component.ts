/*
 * Splits the records of a kind into those attached and those still free, and passes changes on to
 * functions that the parent supplies. Both lists are derived from the inputs `of` and `all`, and
 * nothing in this class alters them: a change shows once the parent's data has changed. Adding
 * goes through `submission`, removing through a confirm dialog.
 */
import { ChangeDetectionStrategy, Component, computed, inject, input, signal } from '@angular/core';
import { FormsModule } from '@angular/forms';
import type { Observable } from 'rxjs';

import type { Id } from '../../../entity';
import { ConfirmDialogService } from '../confirm-dialog/confirm-dialog.service';
import { BusyButtonComponent } from '../form-parts/busy-button.component';
import { PictureButtonComponent } from '../form-parts/picture-button.component';
import { submission } from '../form-parts/submission';
import type { Latest } from '../latest/latest';
import { OldNoticeComponent } from '../latest/old-notice.component';
import { LoadStateComponent } from '../load-state/load-state.component';
import type { Choice } from './choice';
import { SearchSelectComponent } from './search-select.component';

/** What is attached to a record, and a drop-down to attach more. Changes are sent at once. */
@Component({
  selector: 'vk-attachments',
  imports: [
    BusyButtonComponent,
    FormsModule,
    LoadStateComponent,
    OldNoticeComponent,
    PictureButtonComponent,
    SearchSelectComponent,
  ],
  templateUrl: './attachments.component.html',
  styleUrl: './attachments.component.scss',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class AttachmentsComponent<Row> {
  private readonly dialogs = inject(ConfirmDialogService);
  private readonly sending = submission();

  readonly of = input.required<Latest<void, Row[]>>();
  /** All that could be attached. */
  readonly all = input.required<Latest<void, Row[]>>();
  /** Which of its values identifies and names each. */
  readonly idKey = input.required<keyof Row>();
  readonly nameKey = input.required<keyof Row>();
  /** What one of them is called, such as "Fence". */
  readonly kind = input.required<string>();
  /** Stands beside each name. */
  readonly badge = input('');
  /**
   * An input that holds a function: `this.attach()` reads it, and the second pair of brackets
   * calls it with the id.
   */
  readonly attach = input.required<(id: Id) => Observable<unknown>>();
  readonly detach = input.required<(id: Id) => Observable<unknown>>();
  /** Asked before something is detached. */
  readonly question = input.required<string>();

  /**
   * Built from the kind, so two of these with the same kind on one page would share an id.
   */
  protected readonly id = computed(() => `attach-${this.kind()}`);
  protected readonly isSubmitting = this.sending.isSubmitting;
  protected readonly attached = computed(() => this.choices(this.of()));
  /** Ids come as numbers and as text. */
  protected readonly free = computed(() => {
    // Compared as text, so that an attached 7 also takes "7" out of the free ones. The values
    // themselves keep their type.
    const taken = new Set(this.attached().map(({ value }) => String(value)));
    return this.choices(this.all()).filter(({ value }) => !taken.has(String(value)));
  });
  /**
   * Null while nothing is chosen.
   */
  protected readonly chosen = signal<Id | null>(null);

  protected add(): void {
    // Needs a choice: the `!` only quiets the compiler, and a null would be passed on as the id.
    // The choice is cleared in the callback, not right away, so it is still there while the
    // request runs.
    this.sending.submit(this.attach()(this.chosen()!), () => this.chosen.set(null));
  }

  protected remove({ value }: Choice<Id>): void {
    this.dialogs.confirm({
      title: 'Are you sure!',
      content: this.question(),
      style: 'danger',
      // The request is made only when the dialog calls this, and its Observable is handed back to
      // the dialog.
      run: () => this.detach()(value),
    });
  }

  private choices(list: Latest<void, Row[]>): Choice<Id>[] {
    // A list that has no value yet counts as empty. While that is so for `of`, everything in `all`
    // is free. A row without a name gets an empty label.
    return (list.value() ?? []).map((row) => ({
      label: String(row[this.nameKey()] ?? ''),
      value: row[this.idKey()] as Id,
    }));
  }
}
