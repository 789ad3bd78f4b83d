/*
 * Draws the edit and remove buttons for one row of a table. The column brings the callbacks,
 * `buttons` pairs those that exist with their fixed looks, and the template shows them as pictures
 * or as labelled buttons. A press hands the row to the callback.
 */
import { ChangeDetectionStrategy, Component, computed, input } from '@angular/core';

import { PictureButtonComponent } from '../form-parts/picture-button.component';
import type { ButtonColumn } from './column';

/** What a data table draws in the cells of a `ButtonColumn`. */
@Component({
  selector: 'vk-row-buttons',
  imports: [PictureButtonComponent],
  template: `
    @for (button of buttons(); track button.label) {
      @let name = button.label + ' ' + (of().nameOf?.(row()) ?? '');
      @if (of().pictures) {
        <button
          [vkPicture]="button.picture"
          [attr.aria-label]="name"
          (click)="button.press(row())"
        ></button>
      } @else {
        <button
          type="button"
          class="btn btn-sm {{ button.style }}"
          [attr.aria-label]="name"
          (click)="button.press(row())"
        >
          <i class="fa {{ button.icon }}" aria-hidden="true"></i> {{ button.label }}
        </button>
      }
    }
  `,
  styles: `
    // Red all over only under the pointer and with the focus: each row has one.
    .btn-danger {
      --bs-btn-color: var(--bs-danger);
      --bs-btn-bg: var(--vk-surface);
      --bs-btn-border-color: var(--bs-gray-400);
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class RowButtonsComponent<Row> {
  readonly of = input.required<ButtonColumn<Row>>();
  readonly row = input.required<Row>();

  /**
   * Edit stands before remove; a column with only `remove` yields one entry. The template tracks
   * entries by label, so labels have to differ.
   */
  protected readonly buttons = computed(() => {
    const { edit, remove } = this.of();
    return [
      ...(edit ? [{ ...EDIT, press: edit }] : []),
      ...(remove ? [{ ...REMOVE, press: remove }] : []),
    ];
  });
}

/**
 * These may stand below the class: `computed` first reads them when a row is drawn, after the
 * module has run.
 */
const EDIT = { label: 'Edit', icon: 'fa-pencil', style: 'btn-light', picture: 'edit' } as const;
const REMOVE = {
  label: 'Remove',
  icon: 'fa-trash',
  style: 'btn-danger',
  picture: 'garbage',
} as const;
