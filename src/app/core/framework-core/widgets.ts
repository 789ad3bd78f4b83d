import { InjectionToken, type Type } from '@angular/core';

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
