import { Injectable, inject } from '@angular/core';
import { NavigationEnd, Router } from '@angular/router';
import { filter } from 'rxjs';

import { ApplicationMapManagerService, NavigationService } from '../../utils';
import { ToolbarUtil } from './services/toolbar-util';

/**
 * Clears what belongs to one view alone at every navigation end. It must exist before the first
 * navigation, so that it runs ahead of all that follows a navigation later.
 */
@Injectable({ providedIn: 'root' })
export class VkCommonModule {
  constructor() {
    const toolbar = inject(ToolbarUtil);
    const navigation = inject(NavigationService);
    const map = inject(ApplicationMapManagerService);

    inject(Router)
      .events.pipe(filter((event) => event instanceof NavigationEnd))
      .subscribe(() => {
        toolbar.clean();
        navigation.IS_SIDE_NAV_VISIBLE = false;
        map.clearMarkers();
        map.setPath([]);
      });
  }
}
