import { Routes } from '@angular/router';

/** All shared blocks on one page, with the content that breaks them. Not in a deployment. */
export const workbenchRoutes: Routes = [
  {
    path: 'workbench',
    loadComponent: () => import('./workbench.component').then((m) => m.WorkbenchComponent),
  },
];
