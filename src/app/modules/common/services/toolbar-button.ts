import { inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { first } from 'rxjs';

import type { RoleKey, ToolbarLinkDTO } from '../../../entity';
import { UserService } from '../../../utils';
import { ToolbarUtil } from './toolbar-util';

/**
 * Gives a screen's toolbar a button that opens a widget in the left flap, once the user is known to
 * hold the role. The button leaves with the screen.
 */
export function toolbarButton(
  role: RoleKey,
  button: Required<Pick<ToolbarLinkDTO, 'label' | 'icon' | 'link'>>,
): void {
  const toolbar = inject(ToolbarUtil);
  inject(UserService)
    .isAuthenticated.pipe(
      first((roles) => !!roles?.includes(role), null),
      takeUntilDestroyed(),
    )
    .subscribe((roles) => roles && toolbar.addItem({ ...button, type: 'flap' }));
}
