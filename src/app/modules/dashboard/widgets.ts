/*
 * Lists the dashboard by name, with a loader that imports its code on demand.
 */
import type { Widget } from '../../core/framework-core';

export const DASHBOARD_COMPONENT_BUS: readonly Widget[] = [
  {
    name: 'DashboardComponent',
    isLikely: true,
    load: () => import('./dashboard.component').then((m) => m.DashboardComponent),
  },
];
