/*
 * Finds a widget by its exact name in the injected list; the first match wins, and an unknown name
 * gives undefined.
 */
import { Injectable, inject } from '@angular/core';

import { WIDGETS, type Widget } from './widgets';

@Injectable()
export class WidgetResolverService {
  private readonly widgets = inject(WIDGETS);

  getWidgetFor(name: string): Widget | undefined {
    return this.widgets.find((widget) => widget.name === name);
  }
}
