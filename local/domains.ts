import type { Domain } from './core/services';
import { identityOperations } from './identity';
import { userOperations } from './users';

/** Everything the server can do. A new domain is one file and one line here. */
export const domains: Domain[] = [identityOperations, userOperations];
