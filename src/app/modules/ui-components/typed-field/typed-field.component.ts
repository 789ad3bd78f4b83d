import { NgTemplateOutlet } from '@angular/common';
import {
  ChangeDetectionStrategy,
  Component,
  ElementRef,
  TemplateRef,
  booleanAttribute,
  contentChild,
  effect,
  inject,
  input,
  output,
  signal,
  viewChild,
} from '@angular/core';
import { type Options, createPopper } from '@popperjs/core';

/** Under the field, or above it where the window ends, and inside the window in any case. */
const PLACE: Partial<Options> = {
  strategy: 'fixed',
  placement: 'bottom-start',
  modifiers: [
    { name: 'offset', options: { offset: [0, 4] } },
    { name: 'preventOverflow', options: { padding: 4, altAxis: true, tether: false } },
  ],
};

/**
 * A text box that says when its text is refused. With a template inside it has a button that
 * opens this as a panel, such as a calendar.
 */
@Component({
  selector: 'vk-typed-field',
  imports: [NgTemplateOutlet],
  templateUrl: './typed-field.component.html',
  styleUrl: './typed-field.component.scss',
  host: { '(keydown.escape)': 'escape($event)' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class TypedFieldComponent {
  readonly id = input.required<string>();
  readonly text = input.required<string>();
  readonly isRefused = input.required<boolean>();
  /** What is wrong with a refused text, and how to write it. */
  readonly problem = input.required<string>();
  readonly isDisabled = input(false);
  readonly placeholder = input('');
  /** Digits are enough: a phone shows these alone. */
  readonly digits = input(false, { transform: booleanAttribute });
  /** False: the text can't be typed, and a click on it opens the panel. */
  readonly typing = input(true);
  /** Name of the button that opens the panel. */
  readonly open = input('');

  readonly typed = output<string>();
  readonly left = output<void>();

  protected readonly body = contentChild(TemplateRef);
  protected readonly isOpen = signal(false);
  /** While somebody writes, the text is rarely complete. */
  protected readonly isWriting = signal(false);

  private readonly host: HTMLElement = inject(ElementRef).nativeElement;
  private readonly panel = viewChild<ElementRef<HTMLElement>>('panel');
  private readonly field = viewChild.required<ElementRef<HTMLElement>>('field');

  constructor() {
    effect((onCleanup) => {
      if (!this.isOpen()) return;
      const place = createPopper(this.field().nativeElement, this.panel()!.nativeElement, PLACE);
      // Whoever tabs on would find the next field under it.
      const leave = ({ target }: Event) => this.host.contains(target as Node) || this.close();
      window.addEventListener('focusin', leave, true);
      onCleanup(() => {
        place.destroy();
        window.removeEventListener('focusin', leave, true);
      });
    });
  }

  close(): void {
    this.panel()?.nativeElement.hidePopover();
  }

  protected openPanel(): void {
    this.panel()?.nativeElement.showPopover();
  }

  protected write(text: string): void {
    this.isWriting.set(true);
    this.typed.emit(text);
  }

  protected leave(): void {
    this.isWriting.set(false);
    this.left.emit();
  }

  protected toggled({ newState }: ToggleEvent): void {
    this.isOpen.set(newState === 'open');
    if (newState === 'closed') return this.left.emit();
    // The panel is drawn and in its place by then. From here the arrow keys move.
    requestAnimationFrame(() => {
      const start = '.ngb-dp-day[tabindex="0"], [data-start]';
      this.panel()?.nativeElement.querySelector<HTMLElement>(start)?.focus();
    });
  }

  /** Closes the panel alone, not what the field lies in. */
  protected escape(event: Event): void {
    // `isOpen` follows a moment later: too late for a quick second Escape.
    if (!this.panel()?.nativeElement.matches(':popover-open')) return;
    event.preventDefault();
    this.close();
  }
}
