/*
 * Maps addresses to pages, with most of them behind dynamic imports so that their code is fetched
 * when needed. The login component is imported directly and comes with the first scripts. Order
 * matters: specific paths stand before general ones, and the catch-all comes last.
 */
import type { Routes } from '@angular/router';

import { LoginComponent } from './components/login/login.component';
import { LoginGuard } from './utils';
import { workbenchRoutes } from './workbench.routes';

/** The first entry that matches an address wins. */
export const routes: Routes = [
  ...workbenchRoutes,
  {
    path: 'payments',
    loadChildren: () =>
      import('./modules/billing/billing.routes').then(({ billingRoutes }) => billingRoutes),
  },
  { path: 'identity/login', component: LoginComponent, canActivate: [LoginGuard] },
  {
    path: 'identity/school-login',
    canActivate: [LoginGuard],
    loadComponent: () =>
      import('./components/school-login/school-login.component').then(
        ({ SchoolLoginComponent }) => SchoolLoginComponent,
      ),
  },
  {
    path: 'identity',
    canActivate: [LoginGuard],
    // "identity/login" and "identity/school-login" are matched further up, so this takes the other
    // addresses below "identity".
    loadChildren: () =>
      import('./components/iam/identity.routes').then(({ identityRoutes }) => identityRoutes),
  },
  {
    path: 'app',
    loadChildren: () => import('./signed-in.routes').then(({ ownSession }) => ownSession),
    data: { preload: true },
  },
  {
    path: ':sid/app',
    // "/42/app/vehicles" comes here with `sid` "42", while "/app/vehicles" is taken by the entry
    // above. Both load the same file but use different routes from it.
    loadChildren: () => import('./signed-in.routes').then(({ actAsSession }) => actAsSession),
  },
  {
    path: 'shared/device/:token',
    // This entry has no guard of its own; the token in the address is handed on as a route
    // parameter.
    loadComponent: () =>
      import('./modules/sharing/view-shared-vehicle/view-shared-vehicle.component').then(
        ({ ViewSharedVehicleComponent }) => ViewSharedVehicleComponent,
      ),
  },
  {
    path: 'nosession',
    loadComponent: () =>
      import('./components/session-terminated/session-terminated.component').then(
        ({ SessionTerminatedComponent }) => SessionTerminatedComponent,
      ),
  },
  { path: '**', redirectTo: 'app/vehicles' },
];
