import { ChangeDetectionStrategy, Component, input, output } from '@angular/core';

import { isSending } from '../../../../utils';
import { LayerDirective } from '../../../ui-components/directives/layer.directive';

/** A panel at the right edge of the window, over a shade. It is open while its element exists. */
@Component({
  selector: 'vk-profile-panel',
  imports: [LayerDirective],
  templateUrl: './profile-panel.component.html',
  styleUrl: './profile-panel.component.scss',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ProfilePanelComponent {
  readonly hasCloseButton = input.required<boolean>();
  readonly closed = output<void>();

  protected escape(): void {
    if (this.hasCloseButton()) this.closed.emit();
  }

  protected turnAway({ parentElement }: Element): void {
    if (!isSending(parentElement!)) this.closed.emit();
  }
}
