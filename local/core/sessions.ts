import { randomBytes } from 'node:crypto';
import { mkdirSync, readFileSync, writeFileSync } from 'node:fs';
import { dirname } from 'node:path';
import { users, type UserRow } from '../users';
import { clock, DAY } from './clock';

interface Session {
  userId: number;
  expires: number;
}

let open = new Map<string, Session>();
let file: string | undefined;

export const sessions = {
  begin(user: UserRow): string {
    const token = randomBytes(24).toString('base64url');
    open.set(token, { userId: user.userId, expires: clock.now() + 30 * DAY });
    save();
    return token;
  },

  userOf(token: string): UserRow | undefined {
    const session = open.get(token);
    return session && session.expires > clock.now() ? users.find(session.userId) : undefined;
  },

  end(token: string): void {
    open.delete(token);
    save();
  },

  endAll(): void {
    open.clear();
    save();
  },

  /** Keeps sessions in a file, so that a restart while developing signs nobody out. */
  keepIn(path: string | undefined): void {
    file = path;
    open = new Map(path ? stored(path) : []);
  },
};

function save(): void {
  if (file) {
    mkdirSync(dirname(file), { recursive: true });
    writeFileSync(file, JSON.stringify([...open]), { mode: 0o600 });
  }
}

function stored(path: string): [string, Session][] {
  try {
    return JSON.parse(readFileSync(path, 'utf8'));
  } catch {
    return [];
  }
}
