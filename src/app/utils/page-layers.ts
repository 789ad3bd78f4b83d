import { Injectable, computed, signal } from '@angular/core';

/** The dialogs that cover the page, one above the other. */
@Injectable({ providedIn: 'root' })
export class PageLayers {
  private readonly dialogs = signal<readonly HTMLElement[]>([]);
  readonly topmost = computed(() => this.dialogs().at(-1));

  add(dialog: HTMLElement): void {
    this.dialogs.update((dialogs) => [...dialogs, dialog]);
  }

  remove(dialog: HTMLElement): void {
    this.dialogs.update((dialogs) => dialogs.filter((other) => other !== dialog));
  }
}
