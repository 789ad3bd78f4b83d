import type { Widget } from '../../core/framework-core';

export const BLK_COMPONENT_BUS: readonly Widget[] = [
  {
    name: 'BulkUploadDashboardComponent',
    load: () =>
      import('./bulk-upload-dashboard.component').then((m) => m.BulkUploadDashboardComponent),
  },
];
