import {
  ChangeDetectionStrategy,
  Component,
  DestroyRef,
  ElementRef,
  afterRenderEffect,
  effect,
  inject,
  input,
  model,
} from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { fromEvent, merge } from 'rxjs';

import type { NotificationDTO } from '../../entity';
import { PageLayers } from '../../utils';

const ICONS = {
  success: 'fa-check-circle',
  info: 'fa-info-circle',
  warn: 'fa-exclamation-triangle',
  error: 'fa-exclamation-circle',
};

/** A map or a table still shows enough of itself beside a toast. */
const TALL_PX = 100;

/** The toasts in the corner. Each goes after its life or when the user closes it. */
@Component({
  selector: 'vk-toast-area',
  templateUrl: './toast-area.component.html',
  styleUrl: './toast-area.component.scss',
  host: { popover: 'manual', '(document:focusin)': 'uncover($event)' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ToastAreaComponent {
  /** Handed back without the messages that went. */
  readonly messages = model.required<NotificationDTO[]>();
  readonly lifeMs = input.required<number>();

  private readonly area: HTMLElement = inject(ElementRef).nativeElement;
  private readonly timers = new Map<NotificationDTO, ReturnType<typeof setTimeout>>();

  constructor() {
    const area = this.area;
    const layers = inject(PageLayers);
    effect(() => {
      const place = layers.topmost() ?? document.body;
      const messages = this.messages();
      const news = messages.filter((message) => !this.timers.has(message));
      for (const message of news) {
        this.timers.set(
          message,
          setTimeout(() => this.close(message), this.lifeMs()),
        );
      }
      if (!messages.length) area.style.marginTop = '';
      if (!messages.length || (!news.length && area.parentElement === place)) return;
      // While a dialog covers the page, only what is in it can be pressed and is read out.
      if (area.parentElement !== place) place.append(area);
      area.hidePopover();
      area.showPopover();
    });
    // A dialog makes room where they would lie on it.
    afterRenderEffect(() => {
      layers.topmost();
      const space = this.messages().length ? area.getBoundingClientRect().bottom : 0;
      document.documentElement.style.setProperty('--vk-toast-space', `${space}px`);
    });
    // An open keyboard, or a zoom, leaves a part of the page in sight. The messages keep to its top.
    const sight = window.visualViewport;
    if (sight) {
      merge(fromEvent(sight, 'scroll'), fromEvent(sight, 'resize'))
        .pipe(takeUntilDestroyed())
        .subscribe(() => (area.style.translate = `0 ${sight.offsetTop}px`));
    }
    inject(DestroyRef).onDestroy(() => this.timers.forEach(clearTimeout));
  }

  /** Moves down where the toasts would lie on a field or button that gets the focus. */
  protected uncover({ target }: Event): void {
    if (!this.messages().length || this.area.contains(target as Node)) return;
    this.area.style.marginTop = '';
    const toasts = this.area.getBoundingClientRect();
    const { top, bottom, right, height } = (target as Element).getBoundingClientRect();
    const isUnder = right > toasts.left && bottom > toasts.top && top < toasts.bottom;
    if (isUnder && height < TALL_PX) {
      this.area.style.marginTop = `${bottom + 8 - toasts.top}px`;
    }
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
