import {
  ChangeDetectionStrategy,
  Component,
  DestroyRef,
  ViewContainerRef,
  effect,
  inject,
  input,
  signal,
  untracked,
  viewChild,
} from '@angular/core';

import { WidgetResolverService } from './widget-resolver.service';
import type { Widget } from './widgets';

/** Code that comes sooner needs no word. */
const PATIENCE_MS = 300;

/** Holds the widget named by `key`. A name that nobody knows leaves it as it is. */
@Component({
  selector: 'vk-generate-view',
  template: `
    <ng-container #encapsulatedView />
    @switch (state()) {
      @case ('slow') {
        <p class="p-3" role="status">
          <span class="spinner-border spinner-border-sm" aria-hidden="true"></span> Loading…
        </p>
      }
      @case ('failed') {
        <div class="p-3" role="alert">
          <p>This part of the page could not be loaded.</p>
          <button type="button" class="btn btn-light" (click)="reload()">Try again</button>
        </div>
      }
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class GenerateViewComponent {
  private readonly resolver = inject(WidgetResolverService);

  readonly key = input<string | undefined>();

  protected readonly state = signal<'shown' | 'slow' | 'failed'>('shown');
  private wanted?: Widget;
  private patience?: ReturnType<typeof setTimeout>;
  private readonly encapsulatedView = viewChild.required('encapsulatedView', {
    read: ViewContainerRef,
  });

  constructor() {
    effect(() => {
      const key = this.key() ?? '';
      const place = this.encapsulatedView();
      untracked(() => this.loadWidget(key, place));
    });
    inject(DestroyRef).onDestroy(() => {
      this.wanted = undefined;
      clearTimeout(this.patience);
    });
  }

  protected reload(): void {
    // A page that is older than the server's files finds them only when it starts anew.
    location.reload();
  }

  private async loadWidget(key: string, place: ViewContainerRef): Promise<void> {
    const widget = this.resolver.getWidgetFor(key);
    if (!widget) return;
    this.wanted = widget;
    this.state.set('shown');
    place.clear();
    clearTimeout(this.patience);
    this.patience = setTimeout(() => this.state.set('slow'), PATIENCE_MS);
    const component = await widget.load().catch(() => null);
    // Another one may be wanted by now.
    if (this.wanted !== widget) return;
    clearTimeout(this.patience);
    this.state.set(component ? 'shown' : 'failed');
    if (component) place.createComponent(component);
  }
}
