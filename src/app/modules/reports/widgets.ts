/*
 * Names the report components that can be loaded on demand; the code of each is imported only when
 * its `load` is called.
 */
import type { Widget } from '../../core/framework-core';

export const REPORT_COMPONENT_BUS: readonly Widget[] = [
  {
    name: 'ReportManagerComponent',
    load: () => import('./report-manager.component').then((m) => m.ReportManagerComponent),
  },
  {
    name: 'SpeedTimeChartComponent',
    load: () =>
      import('./speed-graph/speed-time-chart.component').then((m) => m.SpeedTimeChartComponent),
  },
];
