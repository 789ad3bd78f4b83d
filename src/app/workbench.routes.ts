import type { Routes } from '@angular/router';

/** Development builds and browser tests have a workbench in this place: see src/app/workbench/. */
export const workbenchRoutes: Routes = [];
