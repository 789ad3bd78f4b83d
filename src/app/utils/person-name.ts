import type { PersonName } from '../entity';

/** The first name that is no empty text. Most records spell the key with a capital. */
export function nameOf(profile?: PersonName | null): string {
  return profile?.firstName || profile?.firstname || '';
}
