import {
  ChangeDetectionStrategy,
  Component,
  DestroyRef,
  type ElementRef,
  afterNextRender,
  inject,
  input,
  output,
  viewChild,
} from '@angular/core';

/** A panel at the right edge of the window, over a shade. It is open while its element exists. */
@Component({
  selector: 'vk-profile-panel',
  templateUrl: './profile-panel.component.html',
  styleUrl: './profile-panel.component.scss',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ProfilePanelComponent {
  readonly hasCloseButton = input.required<boolean>();
  readonly closed = output<void>();

  private readonly layer = viewChild.required<ElementRef<HTMLDialogElement>>('layer');
  private readonly opener = document.activeElement;

  constructor() {
    afterNextRender(() => this.show());
    inject(DestroyRef).onDestroy(() => {
      if (this.opener instanceof HTMLElement) this.opener.focus();
    });
  }

  /** Also opens the layer again when the browser closed it: it does so on a second Escape. */
  protected show(): void {
    this.layer().nativeElement.showModal();
  }

  protected escape(event: Event): void {
    event.preventDefault();
    if (this.hasCloseButton()) this.closed.emit();
  }
}
