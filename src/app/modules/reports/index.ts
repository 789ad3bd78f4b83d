/*
 * Names the report manager as a widget, whose module is imported when load is called.
 */
import type { Widget } from '../../core/framework-core';

export const REPORT_COMPONENT_BUS: readonly Widget[] = [
  {
    name: 'ReportManagerComponent',
    load: () => import('./report-manager.component').then((m) => m.ReportManagerComponent),
  },
];
