import { ChangeDetectionStrategy, Component, input, signal } from '@angular/core';

import { FormField, asPlainField } from '../form-field';
import type { Choice } from './choice';
import { dropGone } from './drop-gone';

/**
 * A list of which several lines can be picked, each by a click. The control holds their values as
 * the choices carry them, in the order of the list.
 */
@Component({
  selector: 'vk-list-box',
  providers: [asPlainField(() => ListBoxComponent)],
  template: `
    <select
      #list
      multiple
      class="form-select"
      [id]="id()"
      [size]="size()"
      [style.--lines]="size()"
      [disabled]="isDisabled()"
      (mousedown)="toggle(list, $event)"
      (change)="change(list)"
      (blur)="touched()"
    >
      @for (choice of choices(); track choice.value) {
        <option [selected]="picked().has(choice.value)" [disabled]="choice.isDisabled ?? false">
          {{ choice.label }}
        </option>
      }
    </select>
  `,
  styles: `
    .form-select {
      padding: 0.25rem;

      // As high without any line. Phones draw a button in its place.
      @media (pointer: fine) {
        min-height: calc(var(--lines) * 1.375rem + 0.625rem);
      }
    }

    option {
      padding: 0.1875rem 0.5rem;
      border-radius: 4px;
      white-space: normal;

      &:checked {
        // Plain colours would give way to the browser's own.
        background: linear-gradient(var(--vk-accent), var(--vk-accent));
        -webkit-text-fill-color: var(--vk-on-accent);
      }
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ListBoxComponent extends FormField<unknown[]> {
  /** What goes from here goes from the control: a list that is asked for anew comes by `keptList()`. */
  readonly choices = input.required<readonly Choice[]>();
  /** Lines in view. */
  readonly size = input(5);

  protected readonly picked = signal(new Set<unknown>());
  /** Place of the line that was clicked last. */
  private clicked = 0;

  constructor() {
    super();
    dropGone(
      () => this.choices().map(({ value }) => value),
      () => [...this.picked()],
      (kept) => this.pick(kept),
    );
  }

  writeValue(value: unknown): void {
    this.picked.set(new Set(Array.isArray(value) ? value : []));
  }

  /**
   * By itself, the browser drops all other lines unless a key is held down. With Shift, all lines
   * since the last click follow this one.
   */
  protected toggle(list: HTMLSelectElement, event: MouseEvent): void {
    const line = event.target;
    if (!(line instanceof HTMLOptionElement) || line.disabled || this.isDisabled()) return;
    event.preventDefault();
    const isPicked = !line.selected;
    const from = event.shiftKey ? this.clicked : line.index;
    for (const option of list.options) {
      const isBetween = (option.index - from) * (option.index - line.index) <= 0;
      if (isBetween && !option.disabled) option.selected = isPicked;
    }
    this.clicked = line.index;
    list.focus({ preventScroll: true });
    this.change(list);
  }

  protected change(list: HTMLSelectElement): void {
    this.pick(
      this.choices()
        .filter((_, index) => list.options[index].selected)
        .map(({ value }) => value),
    );
  }

  private pick(values: unknown[]): void {
    this.picked.set(new Set(values));
    this.emit(values);
  }
}
