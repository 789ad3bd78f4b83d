/*
 * Maps the names of the user management views to their loaders. The dynamic imports let a view be
 * listed here without loading its code: `load()` does that.
 */
import type { Widget } from '../../core/framework-core';

export const USER_MANAGEMENT_COMPONENT_BUS: readonly Widget[] = [
  {
    name: 'UserListComponent',
    load: () => import('./user-list/user-list.component').then((m) => m.UserListComponent),
  },
  {
    name: 'AddUserComponent',
    load: () => import('./add-user/add-user.component').then((m) => m.AddUserComponent),
  },
  {
    name: 'UpdateUserComponent',
    load: () => import('./update-user/update-user.component').then((m) => m.UpdateUserComponent),
  },
];
