/*
 * Lists the geofence screens as pairs of a widget name and a loader. Importing this list pulls in
 * none of the screens: each loader runs its dynamic import when called and resolves to the
 * component class.
 */
import type { Widget } from '../../core/framework-core';

/**
 * The names are plain strings, so renaming a class does not change its entry here.
 */
export const GEOFENCE_COMPONENT_BUS: readonly Widget[] = [
  {
    name: 'GeofenceListComponent',
    load: () =>
      import('./geofence-list/geofence-list.component').then((m) => m.GeofenceListComponent),
  },
  {
    name: 'ManageGeofenceComponent',
    load: () =>
      import('./manage-geofence/manage-geofence.component').then((m) => m.ManageGeofenceComponent),
  },
  {
    name: 'CreateGeofenceComponent',
    load: () =>
      import('./create-geofence/create-geofence.component').then((m) => m.CreateGeofenceComponent),
  },
  {
    name: 'CreateRouteComponent',
    load: () => import('./create-route/create-route.component').then((m) => m.CreateRouteComponent),
  },
  {
    name: 'StoppageTime',
    load: () => import('./stoppage-time/stoppage-time.component').then((m) => m.StoppageTime),
  },
  {
    name: 'RouteListComponent',
    load: () => import('./route-list/route-list.component').then((m) => m.RouteListComponent),
  },
];
