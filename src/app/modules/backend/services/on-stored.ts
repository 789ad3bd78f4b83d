import { type Observable, concatMap, first, map, throwError } from 'rxjs';

import type { ServiceError } from '../../../entity';

export const refused = (detail: string) =>
  throwError((): ServiceError => ({ summary: 'Error', detail, severiry: null }));

/**
 * Sends a command for a record as it is now. What a screen knows of it may be hours old, and others
 * change records too. Once it has gone, nothing is sent. Most services answer with a list of one.
 */
export function onStored<Stored extends object, Answer>(
  read: Observable<Stored | Stored[] | null | undefined>,
  send: (stored: Stored) => Observable<Answer>,
): Observable<Answer> {
  return read.pipe(
    map((found) => [found ?? []].flat()[0] as Stored | undefined),
    first(null, undefined),
    concatMap((stored) =>
      stored ? send(stored) : refused('This record does not exist any more. Nothing was changed.'),
    ),
  );
}
