import {
  afterNextRender,
  ChangeDetectionStrategy,
  Component,
  DestroyRef,
  ElementRef,
  inject,
  input,
  output,
  viewChild,
} from '@angular/core';

/**
 * A dialog, open for as long as its element exists: the host decides what a click beside it or
 * Escape does.
 *
 *     <vk-modal (closed)="isOpen.set(false)">
 *       <h2 vk-modal-header class="modal-title">Title</h2>
 *       <p vk-modal-body>Text</p>
 *       <button vk-modal-footer type="button" class="btn btn-light">Close</button>
 *     </vk-modal>
 */
@Component({
  selector: 'vk-modal',
  templateUrl: './modal.component.html',
  styleUrl: './modal.component.scss',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ModalComponent {
  /** One of Bootstrap's dialog sizes, such as "sm" or "lg". */
  readonly size = input('');
  readonly closed = output<null>();

  private readonly layer = viewChild.required<ElementRef<HTMLDialogElement>>('layer');
  private readonly opener = document.activeElement;

  constructor() {
    afterNextRender(() => this.show());
    inject(DestroyRef).onDestroy(() => {
      if (this.opener instanceof HTMLElement) this.opener.focus();
    });
  }

  /** Also opens the dialog again when the browser closed it: it does so on a second Escape. */
  protected show(): void {
    this.layer().nativeElement.showModal();
  }

  onClose(): void {
    this.closed.emit(null);
  }
}
