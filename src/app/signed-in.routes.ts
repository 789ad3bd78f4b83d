import type { Route, Routes } from '@angular/router';

import { environment } from '../environments/environment';
import { loadMaps } from '../platform/maps/platform';
import { ApplicationLayoutComponent } from './components/application-layout/application-layout.component';
import { ViewManagerComponent } from './components/view-manager/view-manager.component';
import { WIDGETS, WidgetResolverService, fetchLikely } from './core/framework-core';
import { APPLICATION_MAP, SHARED_COMPONENT_BUS } from './shared-component-bus';
import { ActAsAuthorizerGuard, AppGuard, isWide } from './utils';

// If something fetched ahead doesn't come, whoever opens it is told.
// A narrow window has no map before the user asks for it.
if (isWide()) {
  loadMaps(environment.maps).catch(() => undefined);
  APPLICATION_MAP.load().catch(() => undefined);
}
// Who still signs in needs nothing else now. Else the view on show and its records come first.
const waitMs = location.hash.startsWith('#/identity/') ? 0 : 5000;
setTimeout(() => fetchLikely(SHARED_COMPONENT_BUS), waitMs);

type Guard = NonNullable<Route['canActivate']>[number];

/** The signed-in part is one bundle of its own, fetched while the user still signs in. */
function frame(guard: Guard): Routes {
  return [
    {
      path: '',
      component: ApplicationLayoutComponent,
      providers: [WidgetResolverService, { provide: WIDGETS, useValue: SHARED_COMPONENT_BUS }],
      children: [
        // An address that was cut.
        { path: '', pathMatch: 'full', redirectTo: 'vehicles' },
        { path: ':viewKey', component: ViewManagerComponent, canActivate: [guard] },
        { path: ':viewKey/:data', component: ViewManagerComponent, canActivate: [guard] },
      ],
    },
  ];
}

export const ownSession = frame(AppGuard);
export const actAsSession = frame(ActAsAuthorizerGuard);
