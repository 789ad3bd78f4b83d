import { inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { first } from 'rxjs';

import type { RoleKey, ToolbarLinkDTO } from '../../../entity';
import { UserService } from '../../../utils';
import { ToolbarUtil } from './toolbar-util';

/** Gives a screen's toolbar a button, once the user is known to hold the role. */
export function toolbarButton(role: RoleKey, button: ToolbarLinkDTO): void {
  const toolbar = inject(ToolbarUtil);
  inject(UserService)
    .isAuthenticated.pipe(
      first((roles) => !!roles?.includes(role), null),
      takeUntilDestroyed(),
    )
    .subscribe((roles) => roles && toolbar.addItem(button));
}
