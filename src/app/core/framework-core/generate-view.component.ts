import {
  ChangeDetectionStrategy,
  Component,
  ViewContainerRef,
  effect,
  inject,
  input,
  untracked,
  viewChild,
} from '@angular/core';

import { WidgetResolverService } from './widget-resolver.service';

/** Holds the widget named by `key`. A name that nobody knows leaves it as it is. */
@Component({
  selector: 'vk-generate-view',
  template: '<ng-container #encapsulatedView />',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class GenerateViewComponent {
  private readonly resolver = inject(WidgetResolverService);

  readonly key = input<string | undefined>();

  private readonly encapsulatedView = viewChild.required('encapsulatedView', {
    read: ViewContainerRef,
  });

  constructor() {
    effect(() => {
      const key = this.key() ?? '';
      const place = this.encapsulatedView();
      untracked(() => this.loadWidget(key, place));
    });
  }

  private loadWidget(key: string, place: ViewContainerRef): void {
    const widget = this.resolver.getWidgetClassFor(key);
    if (!widget) return;
    place.clear();
    place.createComponent(widget);
  }
}
