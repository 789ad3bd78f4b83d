/*
 * Names the route dashboard's components for loading on demand; each `load` imports its module
 * only when it is called.
 */
import type { Widget } from '../../core/framework-core';

export const ROUTE_DASHBOARD_COMPONENT_BUS: readonly Widget[] = [
  {
    name: 'RouteDashboardComponent',
    load: () => import('./route-dashboard.component').then((m) => m.RouteDashboardComponent),
  },
  {
    name: 'RouteDashboardListComponent',
    load: () =>
      import('./route-dashboard-list.component').then((m) => m.RouteDashboardListComponent),
  },
];
