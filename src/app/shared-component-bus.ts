import type { Widget } from './core/framework-core';

/** Every widget that the view table or the left flap may name, list by list of the features. */
export const SHARED_COMPONENT_BUS: readonly Widget[] = [];
