import { DestroyRef, inject } from '@angular/core';
import { from } from 'rxjs';

import { ConfirmDialogService } from '../../modules/ui-components/confirm-dialog/confirm-dialog.service';
import { askBeforeStart, hasChanges } from '../../utils';

/** What Angular marks as changed. Searches and filters are soon chosen again. */
const TYPED = '.ng-dirty:not([role=search], [role=search] *, .filter-line, .filter-line *)';

/** Another try with a fresh page takes what was typed or drawn anywhere on this one: the user decides. */
export function keepTyped(): void {
  const dialogs = inject(ConfirmDialogService);
  const stop = askBeforeStart((start) => {
    if (!document.querySelector(TYPED) && !hasChanges()) return start();
    return dialogs.confirm({
      content: 'The page has to be loaded again. Changes that are not saved yet will be lost.',
      confirm: 'Load again',
      style: 'warning',
      run: () => from(start()),
    });
  });
  inject(DestroyRef).onDestroy(stop);
}
