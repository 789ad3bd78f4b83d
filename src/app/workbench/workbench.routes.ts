import type { Routes } from '@angular/router';

import { environment } from '../../environments/environment';

/** Shared blocks on one page, with the content that breaks them. Not in a deployment. */
export const workbenchRoutes: Routes = [
  {
    path: 'workbench',
    loadComponent: () => import('./workbench.component').then((m) => m.WorkbenchComponent),
  },
  {
    path: 'workbench/maps',
    resolve: {
      maps: () => import('../../platform/maps').then(({ loadMaps }) => loadMaps(environment.maps)),
    },
    loadComponent: () => import('./maps-workbench.component').then((m) => m.MapsWorkbenchComponent),
  },
];
