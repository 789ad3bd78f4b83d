import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import type { Observable } from 'rxjs';

import type { Latest } from './latest';

/**
 * Reads a screen's list anew at each news of a change. The answer to a form may come when the user
 * is back at the list already, which then shows what was before.
 */
export function refreshOn(
  changes: Observable<unknown>,
  list: Pick<Latest<never, unknown>, 'refresh'>,
): void {
  changes.pipe(takeUntilDestroyed()).subscribe(() => list.refresh());
}
