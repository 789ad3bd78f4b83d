/*
 * Pairs the names of the vehicle screens with functions that fetch their code. Only a type is
 * imported up front, so reading this list loads none of the components; that happens when a load
 * function is called. The list becomes part of SHARED_COMPONENT_BUS.
 */
import type { Widget } from '../../core/framework-core';

/**
 * A name is a plain string: the compiler checks the class picked in load, but not that the name
 * still matches it after a renaming.
 */
export const VECHILCE_COMPONENTS_BUS: readonly Widget[] = [
  {
    name: 'VehicleListComponent',
    isLikely: true,
    // Calling it again gives the module that is already loaded.
    load: () => import('./vehicle-list/vehicle-list.component').then((m) => m.VehicleListComponent),
  },
  {
    name: 'LiveTrackingViewComponent',
    load: () =>
      import('./live-tracking-view/live-tracking-view.component').then(
        (m) => m.LiveTrackingViewComponent,
      ),
  },
  {
    name: 'AddVehicleComponent',
    load: () => import('./add-vehicle/add-vehicle.component').then((m) => m.AddVehicleComponent),
  },
  {
    name: 'EditVehicleComponent',
    load: () => import('./edit-vehicle/edit-vehicle.component').then((m) => m.EditVehicleComponent),
  },
  {
    name: 'VehicleTrackerComponent',
    load: () =>
      import('./vehicle-tracker/vehicle-tracker.component').then((m) => m.VehicleTrackerComponent),
  },
  {
    name: 'DashboardVehicleListComponent',
    load: () =>
      import('./dashboard-vehicle-list/dashboard-vehicle-list.component').then(
        (m) => m.DashboardVehicleListComponent,
      ),
  },
  {
    name: 'VehicleRouteMappingComponent',
    load: () =>
      import('./vehicle-route-mapping/vehicle-route-mapping.component').then(
        (m) => m.VehicleRouteMappingComponent,
      ),
  },
  {
    name: 'AlertListComponent',
    load: () => import('./alert-list/alert-list.component').then((m) => m.AlertListComponent),
  },
];
