import { Injectable, type Type, inject } from '@angular/core';

import { WIDGETS } from './widgets';

@Injectable()
export class WidgetResolverService {
  private readonly widgets = inject(WIDGETS);

  getWidgetClassFor(name: string): Type<unknown> | null {
    return this.widgets.find((widget) => widget.name === name)?.component ?? null;
  }
}
