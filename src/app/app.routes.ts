import { Routes } from '@angular/router';

import { workbenchRoutes } from './workbench.routes';

/** The first entry that matches an address wins. */
export const routes: Routes = [
  ...workbenchRoutes,
  {
    path: 'app',
    loadChildren: () => import('./signed-in.routes').then(({ ownSession }) => ownSession),
    data: { preload: true },
  },
  {
    path: ':sid/app',
    loadChildren: () => import('./signed-in.routes').then(({ actAsSession }) => actAsSession),
  },
  { path: '**', redirectTo: 'app/vehicles' },
];
