import {
  ChangeDetectionStrategy,
  Component,
  DestroyRef,
  ElementRef,
  effect,
  inject,
  input,
  model,
} from '@angular/core';

import type { NotificationDTO } from '../../entity';

const ICONS = {
  success: 'fa-check-circle',
  info: 'fa-info-circle',
  warn: 'fa-exclamation-triangle',
  error: 'fa-exclamation-circle',
};

/** The toasts in the corner. Each goes after its life or when the user closes it. */
@Component({
  selector: 'vk-toast-area',
  templateUrl: './toast-area.component.html',
  styleUrl: './toast-area.component.scss',
  host: { popover: 'manual' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ToastAreaComponent {
  /** Handed back without the messages that went. */
  readonly messages = model.required<NotificationDTO[]>();
  readonly lifeMs = input.required<number>();

  private readonly timers = new Map<NotificationDTO, ReturnType<typeof setTimeout>>();

  constructor() {
    const area: HTMLElement = inject(ElementRef).nativeElement;
    effect(() => {
      for (const message of this.messages()) {
        if (this.timers.has(message)) continue;
        // Shown anew, it lies above the dialog that may have opened meanwhile.
        area.hidePopover();
        area.showPopover();
        this.timers.set(
          message,
          setTimeout(() => this.close(message), this.lifeMs()),
        );
      }
    });
    inject(DestroyRef).onDestroy(() => this.timers.forEach(clearTimeout));
  }

  protected close(message: NotificationDTO): void {
    clearTimeout(this.timers.get(message));
    this.timers.delete(message);
    this.messages.update((shown) => shown.filter((other) => other !== message));
  }

  protected icon({ severity }: NotificationDTO): string {
    return ICONS[severity ?? 'info'];
  }
}
