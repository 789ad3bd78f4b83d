import { InjectionToken, type Type } from '@angular/core';

/**
 * A widget and the name under which the view table and the screens ask for it. The name is data:
 * a minifier may rename the class, so it is written out.
 */
export interface Widget {
  name: string;
  component: Type<unknown>;
}

/** Every widget of the application, joined from the features' lists. */
export const WIDGETS = new InjectionToken<readonly Widget[]>('widgets');
