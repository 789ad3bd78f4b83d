import { createHmac, randomBytes } from 'node:crypto';

/** A window that opens a file sends no token, so the address itself must be one that nobody guesses. */
const secret = randomBytes(32);
const keyOf = (path: string) => createHmac('sha256', secret).update(path).digest('base64url');

export const signed = (path: string) => `${path}?key=${keyOf(path)}`;

export function isSigned(address: string): boolean {
  const [path = '', key] = address.split('?key=');
  return key === keyOf(path);
}
