/*
 * Loads the code of a widget when its key changes and creates the component in the view container.
 * Until the code arrives the place is empty, and after a short wait a spinner shows; a failed load
 * shows a message with a button. As loading is asynchronous, each result is checked against
 * `wanted` before it may touch the page.
 */
import {
  type Binding,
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

import { startAnew } from '../../utils';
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
          <button type="button" class="btn btn-light" (click)="startAnew()">Try again</button>
        </div>
      }
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class GenerateViewComponent {
  private readonly resolver = inject(WidgetResolverService);

  readonly key = input<string | undefined>();
  /** Inputs and outputs of the widget. */
  readonly bindings = input<Binding[]>([]);

  protected readonly startAnew = startAnew;
  protected readonly state = signal<'shown' | 'slow' | 'failed'>('shown');
  /**
   * The widget asked for last, or undefined once the view is destroyed.
   */
  private wanted?: Widget;
  private patience?: ReturnType<typeof setTimeout>;
  private readonly encapsulatedView = viewChild.required('encapsulatedView', {
    read: ViewContainerRef,
  });

  constructor() {
    effect(() => {
      this.key();
      // Loading reads other signals as well. Untracked, they don't become dependencies, so only a
      // new `key` starts it again.
      untracked(() => this.loadWidget());
    });
    inject(DestroyRef).onDestroy(() => {
      // A load still under way then finds that it isn't wanted and creates nothing in the
      // destroyed view.
      this.wanted = undefined;
      clearTimeout(this.patience);
    });
  }

  private async loadWidget(): Promise<void> {
    const widget = this.resolver.getWidgetFor(this.key() ?? '');
    if (!widget) return;
    const place = this.encapsulatedView();
    this.wanted = widget;
    this.state.set('shown');
    place.clear();
    // Otherwise the timer of the previous widget could still fire and set "slow" over the new one.
    clearTimeout(this.patience);
    // Code that arrives after 200 ms stops the timer in time and no spinner appears; with 500 ms
    // it shows for the last 200.
    this.patience = setTimeout(() => this.state.set('slow'), PATIENCE_MS);
    // A rejected load becomes null, which leads to "failed" below.
    const component = await widget.load().catch(() => null);
    // Another one may be wanted by now.
    if (this.wanted !== widget) return;
    clearTimeout(this.patience);
    this.state.set(component ? 'shown' : 'failed');
    // The bindings are read at this moment; a later change of the list doesn't create the widget
    // anew.
    if (component) place.createComponent(component, { bindings: this.bindings() });
  }
}
