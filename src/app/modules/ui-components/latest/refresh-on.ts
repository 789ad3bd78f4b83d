import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import type { Observable } from 'rxjs';

import type { RecordNews } from '../../../utils';
import type { Latest } from './latest';

/**
 * Reads a screen's list anew at each news of a change. The answer to a form may come when the user
 * is back at the list already, which then shows what was before. After an addition the list begins
 * anew: what was searched for may not hold the new record.
 */
export function refreshOn(
  changes: Observable<RecordNews>,
  list: Pick<Latest<never, unknown>, 'refresh' | 'retry'> & { beginAnew?(): unknown },
): void {
  const beginAnew = list.beginAnew ?? list.retry;
  changes
    .pipe(takeUntilDestroyed())
    .subscribe((news) => (news === 'added' ? beginAnew() : list.refresh()));
}
