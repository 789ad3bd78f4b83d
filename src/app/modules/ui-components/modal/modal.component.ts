import { ChangeDetectionStrategy, Component, input, output } from '@angular/core';

import { LayerDirective } from '../directives/layer.directive';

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
  imports: [LayerDirective],
  templateUrl: './modal.component.html',
  styleUrl: './modal.component.scss',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ModalComponent {
  /** One of Bootstrap's dialog sizes, such as "sm" or "lg". */
  readonly size = input('');
  readonly closed = output<null>();

  onClose(): void {
    this.closed.emit(null);
  }
}
