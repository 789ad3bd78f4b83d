import type { Id } from '../../../entity';
import { noAnswer } from './patience';

/** The id of a new record. Without one nobody knows whether there is such a record. */
export function requireId(id: Id | null | undefined): Id {
  if (id || id === 0) return id;
  throw noAnswer(true);
}
