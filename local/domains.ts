import type { Domain } from './core/services';
import { identityOperations } from './identity';
import { userOperations } from './users';
import { vehicleOperations } from './vehicles';

/** Everything the server can do. A new domain is one file and one line here. */
export const domains: Domain[] = [identityOperations, userOperations, vehicleOperations];
