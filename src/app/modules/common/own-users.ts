import { type Signal, inject } from '@angular/core';

import type { SubUser } from '../../entity';
import { UserManagementService } from '../backend/services';
import { type Latest, keptList, latest } from '../ui-components';

export interface OwnUsers {
  readonly request: Latest<void, SubUser[]>;
  /** Those of the last good answer, if a later one fails. */
  readonly known: Signal<SubUser[]>;
}

/** The signed-in user's own users, for a choice among them. */
export function ownUsers(): OwnUsers {
  const client = inject(UserManagementService);
  const request = latest(() => client.getMyUsers());
  return { request, known: keptList(request) };
}
