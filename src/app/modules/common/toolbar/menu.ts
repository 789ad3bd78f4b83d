import type { RoleKey } from '../../../entity';

/** A link of the main menu. */
export interface MenuEntry {
  label: string;
  icon: string;
  view: string;
  /** Who may see it. */
  role: RoleKey;
  /** Left out where the bar folds its menu. */
  wideOnly?: boolean;
}

// prettier-ignore
export const MAIN_VIEWS: MenuEntry[] = [
  { label: 'Home', icon: 'fa fa-home', view: 'dashboard', role: 'HOME', wideOnly: true },
  { label: 'My Vehicles', icon: 'fa fa-car', view: 'vehicles', role: 'MY_VEHICLES' },
  { label: 'Reports', icon: 'fa fa-area-chart', view: 'reports', role: 'REPORTS' },
];

// prettier-ignore
export const ADMIN_VIEWS: MenuEntry[] = [
  { label: 'Devices', icon: 'fa fa-microchip', view: 'devices', role: 'ADMIN' },
  { label: 'Drivers', icon: 'fa fa-road', view: 'drivers', role: 'ADD_DRIVER' },
  { label: 'Fences', icon: 'fa fa-map-o', view: 'fence', role: 'ADMIN' },
  { label: 'Bulk Operations', icon: 'fa fa-cloud-upload', view: 'uploads', role: 'ADMIN', wideOnly: true },
  { label: 'Route Dashboard', icon: 'fa fa-hand-paper', view: 'routedashboard', role: 'ROUTE_DASHBOARD', wideOnly: true },
  { label: 'User Management', icon: 'fa fa-users', view: 'users', role: 'ADMIN' },
  { label: 'Route Creation', icon: 'fas fa-route', view: 'routecreation', role: 'STOPPAGE' },
  { label: 'Stoppage', icon: 'fas fa-stopwatch', view: 'stoppagetime', role: 'STOPPAGE' },
  { label: 'Student', icon: 'fas fa-child', view: 'student', role: 'STUDENT' },
];
