/*
 * Registers one component by name, with a loader that imports its code on demand.
 */
import type { Widget } from '../../core/framework-core';

export const USER_COMPONENT_BUS: readonly Widget[] = [
  {
    name: 'MyProfileComponent',
    load: () => import('./my-profile/my-profile.component').then((m) => m.MyProfileComponent),
  },
];
