import { type Observable, filter, throwIfEmpty } from 'rxjs';

/** For what must be there: an answer without it is a failure, with no reason that a toast could tell. */
export function requireAnswer<T>(request: Observable<T>): Observable<NonNullable<T>> {
  return request.pipe(
    filter((answer): answer is NonNullable<T> => !!answer),
    throwIfEmpty(() => null),
  );
}
