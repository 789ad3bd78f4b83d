import {
  ChangeDetectionStrategy,
  Component,
  DestroyRef,
  ElementRef,
  afterEveryRender,
  afterRenderEffect,
  effect,
  inject,
  input,
  output,
} from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { fromEvent, merge } from 'rxjs';

import type { NotificationDTO } from '../../entity';
import { type FocusPlace, PageLayers, focusPlace, returnFocus } from '../../utils';

const ICONS = {
  success: 'fa-check-circle',
  info: 'fa-info-circle',
  warn: 'fa-exclamation-triangle',
  error: 'fa-exclamation-circle',
};

/** A map or a table still shows enough of itself beside a toast. */
const TALL_PX = 100;
const GAP_PX = 8;
const CONTROLS = 'a[href], button, input, select, textarea';
/** What can't be pressed now, or moves with its map. */
const ELSEWHERE = 'vk-toast-area, .leaflet-pane, [inert]';
const IN_SIGHT = { visibilityProperty: true, contentVisibilityAuto: true };

/**
 * The toasts in the corner. Each goes after its life or when the user closes it; one that offers
 * another try waits for the user.
 */
@Component({
  selector: 'vk-toast-area',
  templateUrl: './toast-area.component.html',
  styleUrl: './toast-area.component.scss',
  host: {
    popover: 'manual',
    // Many screen readers only tell of changes in a region that was there before.
    'aria-live': 'polite',
    '(document:focusin)': 'follow($event)',
    '(focusin)': 'enter($event)',
    '(document:shown.bs.dropdown)': 'follow($event)',
    // What slides in has its place by then.
    '(document:animationend)': 'follow($event)',
  },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ToastAreaComponent {
  readonly messages = input.required<NotificationDTO[]>();
  readonly lifeMs = input.required<number>();
  /** One message alone: others may have come that this area has not been given yet. */
  readonly closed = output<NotificationDTO>();

  private readonly area: HTMLElement = inject(ElementRef).nativeElement;
  private readonly timers = new Map<NotificationDTO, ReturnType<typeof setTimeout> | undefined>();
  private readonly layers = inject(PageLayers);
  /** How many controls the page showed when the toasts took their place. */
  private controlCount = 0;
  /** Where the focus was before it came to the toasts. */
  private opener: FocusPlace = [];

  constructor() {
    const { area, layers } = this;
    effect(() => {
      const place = layers.topmost() ?? document.body;
      const messages = this.messages();
      const news = messages.filter((message) => !this.timers.has(message));
      for (const message of news) {
        this.timers.set(
          message,
          message.retry ? undefined : setTimeout(() => this.close(message), this.lifeMs()),
        );
      }
      if (!news.length && area.parentElement === place) return;
      // While a dialog covers the page, only what is in it can be pressed and is read out.
      if (area.parentElement !== place) place.append(area);
      // Older browsers have none.
      area.hidePopover?.();
      area.showPopover?.();
    });
    // A dialog makes room where they would lie on it.
    afterRenderEffect(() => {
      layers.topmost();
      area.style.marginTop = '';
      const space = this.messages().length ? area.getBoundingClientRect().bottom : 0;
      document.documentElement.style.setProperty('--vk-toast-space', `${space}px`);
      this.controlCount = 0;
    });
    // The page may come after them, such as the one to sign in again, or show a form that it held.
    afterEveryRender(() => {
      if (!this.messages().length) return;
      const controls = [...document.querySelectorAll(CONTROLS)];
      const count = controls.filter((control) => control.getClientRects().length).length;
      if (count === this.controlCount) return;
      this.controlCount = count;
      this.uncover();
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

  protected enter({ relatedTarget }: FocusEvent): void {
    const from = relatedTarget as Element | null;
    if (from && !this.area.contains(from)) this.opener = focusPlace(from);
  }

  protected follow({ target }: Event): void {
    if (this.messages().length && !this.area.contains(target as Node)) this.uncover();
  }

  /**
   * Moves down from the corner to where the toasts hide the fewest buttons and fields, and none that
   * they may speak of: what has the focus, or sends something.
   */
  private uncover(): void {
    this.area.style.marginTop = '';
    try {
      const corner = this.area.getBoundingClientRect();
      this.area.style.marginTop = `${this.findPlace(corner) - corner.top}px`;
    } catch {
      // They stay in the corner: a toast that told of it would bring the next one, for ever.
    }
  }

  private findPlace({ top, left, right, height }: DOMRect): number {
    const page = this.layers.topmost() ?? document;
    const controls = [...page.querySelectorAll(CONTROLS)]
      .filter((control) => control.checkVisibility(IN_SIGHT) && !control.closest(ELSEWHERE))
      .map((control) => ({
        ...control.getBoundingClientRect().toJSON(),
        weight: control.matches(':focus, [type=submit], .btn-primary') ? 100 : 1,
      }))
      .filter((box) => box.right > left && box.left < right && box.bottom > top)
      .filter((box) => box.height < TALL_PX);
    const hidden = (place: number) =>
      controls
        .filter((box) => box.top < place + height && box.bottom > place)
        .reduce((sum, { weight }) => sum + weight, 0);
    return controls
      .map(({ bottom }) => bottom + GAP_PX)
      .filter((place) => place + height < innerHeight)
      .sort((a, b) => a - b)
      .reduce((best, place) => (hidden(place) < hidden(best) ? place : best), top);
  }

  protected close(message: NotificationDTO): void {
    clearTimeout(this.timers.get(message));
    this.timers.delete(message);
    const isLast = this.messages().every((other) => other === message);
    if (isLast && this.area.contains(document.activeElement)) returnFocus(this.opener);
    this.closed.emit(message);
  }

  protected icon({ severity }: NotificationDTO): string {
    return ICONS[severity ?? 'info'];
  }
}
