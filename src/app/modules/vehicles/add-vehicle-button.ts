import { inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { first } from 'rxjs';

import { UserService } from '../../utils';
import { ToolbarUtil } from '../common';

/** Gives a screen's toolbar one "Add" button, once the user is known to be allowed to add vehicles. */
export function addVehicleButton(): void {
  const toolbar = inject(ToolbarUtil);
  inject(UserService)
    .isAuthenticated.pipe(
      first((roles) => !!roles?.includes('ADD_VEHICLE'), null),
      takeUntilDestroyed(),
    )
    .subscribe((roles) => {
      if (!roles) return;
      toolbar.addItem({
        label: 'Add',
        icon: 'fa-plus-circle',
        for: '/vehicles*',
        type: 'flap',
        link: 'AddVehicleComponent',
        key: 'addVehicle',
      });
    });
}
