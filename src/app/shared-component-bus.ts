import type { Widget } from './core/framework-core';
import { SHARED_MODULE_COMPONET_BUS } from './modules/sharing';
import { VECHILCE_COMPONENTS_BUS } from './modules/vehicles';

/** Every widget that the view table or the left flap may name, list by list of the features. */
export const SHARED_COMPONENT_BUS: readonly Widget[] = [
  ...VECHILCE_COMPONENTS_BUS,
  ...SHARED_MODULE_COMPONET_BUS,
];
