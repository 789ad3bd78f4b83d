import { InjectionToken, type Type } from '@angular/core';

import { whenIdle } from '../../utils';

/**
 * A widget and the name under which the view table and the screens ask for it. Its code is fetched
 * when it is first shown.
 */
export interface Widget {
  name: string;
  load: () => Promise<Type<unknown>>;
  /** Most users open it soon: its code is fetched while the page is idle. */
  isLikely?: boolean;
}

/** Every widget of the application, joined from the features' lists. */
export const WIDGETS = new InjectionToken<readonly Widget[]>('widgets');

/** Fetches the code that most users need soon. If it doesn't come, whoever opens it is told. */
export function fetchLikely(widgets: readonly Widget[]): void {
  for (const { load } of widgets.filter(({ isLikely }) => isLikely)) {
    whenIdle(() => load().catch(() => undefined));
  }
}
