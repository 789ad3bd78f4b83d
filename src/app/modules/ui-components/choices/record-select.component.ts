import {
  ChangeDetectionStrategy,
  Component,
  Directive,
  type Signal,
  computed,
  input,
  signal,
} from '@angular/core';

import { FormField, asPlainField } from '../form-field';
import type { Latest } from '../latest/latest';
import { LoadStateComponent } from '../load-state/load-state.component';
import { dropGone } from './drop-gone';

/** A drop-down of records that are read from the server. Its control holds a record's key, as text. */
@Directive()
export abstract class RecordSelect<Row> extends FormField<string> {
  readonly of = input.required<Pick<Latest<void, Row[]>, 'state' | 'value' | 'retry'>>();
  /** Where no record is a choice too, what that is called. The control then holds an empty text. */
  readonly none = input<string>();
  /** Under the drop-down, when there is nothing to choose, or it could not be loaded. */
  abstract readonly empty: Signal<string>;
  abstract readonly failed: Signal<string>;

  protected readonly value = signal('');
  protected readonly choices = computed(() =>
    (this.of().value() ?? []).map((row) => ({
      key: String(this.keyOf(row) || ''),
      name: this.nameOf(row),
    })),
  );
  protected readonly isListed = computed(
    () => !!this.value() && this.choices().some(({ key }) => key === this.value()),
  );

  constructor() {
    super();
    dropGone(
      () => {
        const isKnown = ['loaded', 'empty'].includes(this.of().state());
        return isKnown ? this.choices().map(({ key }) => key) : undefined;
      },
      () => [this.value()],
      () => this.choose(''),
    );
  }

  /** A record without a key is listed, but can't be chosen. */
  protected abstract keyOf(row: Row): unknown;
  protected abstract nameOf(row: Row): unknown;

  writeValue(value: unknown): void {
    this.value.set(String(value ?? ''));
  }

  protected choose(key: string): void {
    this.value.set(key);
    this.emit(key);
  }
}

/**
 * One whose records have a key and a name:
 *
 *     <vk-record-select formControlName="groupId" key="groupId" name="groupName" [of]="groups" />
 */
@Component({
  selector: 'vk-record-select',
  imports: [LoadStateComponent],
  providers: [asPlainField(() => RecordSelectComponent)],
  templateUrl: './record-select.component.html',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class RecordSelectComponent<Row> extends RecordSelect<Row> {
  /** Which of its values identifies and names a record. */
  readonly key = input.required<keyof Row>();
  readonly name = input.required<keyof Row>();
  readonly empty = input('');
  readonly failed = input.required<string>();

  protected keyOf(row: Row): unknown {
    return row[this.key()];
  }

  protected nameOf(row: Row): unknown {
    return row[this.name()];
  }
}
