import {
  DestroyRef,
  Directive,
  ElementRef,
  afterNextRender,
  inject,
  input,
  signal,
} from '@angular/core';

import type { Column } from './column';

/** The frame of a table, which scrolls sideways in a window that is too narrow for the columns. */
@Directive({
  selector: '[vkSideways]',
  exportAs: 'vkSideways',
  host: {
    '[class.goes-on-left]': 'goesOnLeft()',
    '[class.goes-on-right]': 'goesOnRight()',
    '[attr.tabindex]': 'scrolls() ? 0 : null',
    '[attr.role]': "scrolls() ? 'region' : null",
    '[attr.aria-label]': 'scrolls() ? name() : null',
    '(scroll)': 'lookBeyond()',
  },
})
export class SidewaysDirective<Row> {
  private readonly frame: HTMLElement = inject(ElementRef).nativeElement;

  readonly columns = input.required<readonly Column<Row>[]>({ alias: 'vkSideways' });
  readonly name = input.required<string>();

  protected readonly scrolls = signal(false);
  /** Columns are out of sight at this side. What they cut fades, or half a number looks like a whole. */
  protected readonly goesOnLeft = signal(false);
  protected readonly goesOnRight = signal(false);
  /** The last columns that can be pressed, with their distance from the right edge, where they stay. */
  readonly held = signal<Partial<Record<string, number>>>({});

  constructor() {
    const resized = new ResizeObserver(() => {
      const { scrollWidth, clientWidth } = this.frame;
      // While it is hidden it keeps its places: a button that gets the focus back would else be
      // looked for beyond the edge, and the other columns scroll away.
      if (!clientWidth) return;
      this.scrolls.set(scrollWidth > clientWidth);
      this.held.set(scrollWidth > clientWidth ? this.pressedColumns() : {});
      this.lookBeyond();
    });
    afterNextRender(() => {
      resized.observe(this.frame);
      resized.observe(this.frame.firstElementChild!);
    });
    inject(DestroyRef).onDestroy(() => resized.disconnect());
  }

  protected lookBeyond(): void {
    const { scrollLeft, scrollWidth, clientWidth } = this.frame;
    this.goesOnLeft.set(scrollLeft > 1);
    this.goesOnRight.set(scrollLeft + clientWidth < scrollWidth - 1);
  }

  private pressedColumns(): Partial<Record<string, number>> {
    const headers = this.frame.querySelectorAll<HTMLElement>('tr:last-child > th');
    const places: Partial<Record<string, number>> = {};
    let right = 0;
    for (const [index, column] of [...this.columns().entries()].reverse()) {
      if (column.number || (column.text && !column.press)) break;
      places[column.header] = right;
      right += headers[index].offsetWidth;
    }
    return places;
  }
}
