/*
 * Gives a user a random token that stands for them for 30 days. The token maps only to a user id
 * and an expiry, so the user's record is looked up afresh at each call.
 */
import { randomBytes } from 'node:crypto';
import { users, type UserRow } from '../users';
import { clock, DAY } from './clock';
import { KeptMap } from './kept-map';

const open = new KeptMap<{ userId: number; expires: number }>('sessions');

export const sessions = {
  begin({ userId }: UserRow): string {
    const token = randomBytes(24).toString('base64url');
    open.set(token, { userId, expires: clock.now() + 30 * DAY });
    return token;
  },

  userOf(token: string): UserRow | undefined {
    const session = open.get(token);
    return session && session.expires > clock.now() ? users.find(session.userId) : undefined;
  },

  end: (token: string) => open.delete(token),
  endAll: () => open.clear(),
};
