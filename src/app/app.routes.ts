import { Routes } from '@angular/router';

/** The first entry that matches an address wins. */
export const routes: Routes = [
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
