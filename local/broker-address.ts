/*
 * Decides whether a signed broker address is good at a given moment, and whose it is. signerOf
 * reads the fields from the query, looks up the credential by its access key and computes the
 * signature again with signatureOf. An address that fails a check yields undefined, without a
 * reason.
 */
import { createHash, createHmac, timingSafeEqual } from 'node:crypto';
import { MINUTE } from './core/clock';

/** Words of the signature scheme; a deployment's broker may use others. */
const SCHEME = { mark: 'ZOR4', query: 'X-Zor-', service: 'iot-broker' };

/**
 * Holds in both directions: a date too far ahead is refused like one too old. An unreadable date
 * gives NaN, which fails the comparison.
 */
const OLDEST = 5 * MINUTE;
const UNSIGNED = new RegExp(`^${SCHEME.query}(Signature|Security-Token)=`);

export interface Credential {
  accessKey: string;
  secretKey: string;
  sessionToken: string;
  exp: number;
}

/** The credential with which a broker address was signed; none if the address isn't good now. */
export function signerOf<C extends Credential>(
  host: string,
  address: string,
  findCredential: (accessKey: string) => C | undefined,
  now: number,
): C | undefined {
  const query = address.split('?')[1] ?? '';
  const given = new URLSearchParams(query);
  const field = (name: string) => given.get(SCHEME.query + name) ?? '';
  const [accessKey = '', day, , service] = field('Credential').split('/');
  const credential = findCredential(accessKey);
  const fresh = Math.abs(now - instantOf(field('Date'))) < OLDEST;
  const consistent =
    field('Algorithm') === `${SCHEME.mark}-HMAC-SHA256` &&
    service === SCHEME.service &&
    day === field('Date').slice(0, 8);
  if (!fresh || !consistent || !credential || credential.exp <= now) {
    return undefined;
  }
  // Filters the raw pairs instead of writing the parsed ones out again, since another order or
  // percent-encoding would change the signature.
  const signed = query.split('&').filter((pair) => !UNSIGNED.test(pair));
  return same(field('Signature'), signatureOf(host, signed.join('&'), credential.secretKey)) &&
    same(field('Security-Token'), credential.sessionToken)
    ? credential
    : undefined;
}

/** The signature that belongs to the address's other parameters. */
export function signatureOf(host: string, query: string, secretKey: string): string {
  const given = new URLSearchParams(query);
  const scope = given.get(`${SCHEME.query}Credential`)?.split('/').slice(1) ?? [];
  const request = ['GET', '/mqtt', query, `host:${host}`, '', 'host', sha256('')].join('\n');
  const text = [
    `${SCHEME.mark}-HMAC-SHA256`,
    given.get(`${SCHEME.query}Date`),
    scope.join('/'),
    sha256(request),
  ].join('\n');
  // Each digest is the key for the next part of the scope, so the final key holds for that day and
  // service alone.
  const key = scope.reduce<string | Buffer>(
    (previous, part) => hmac(previous, part).digest(),
    SCHEME.mark + secretKey,
  );
  return hmac(key, text).digest('hex');
}

/** Reads a time such as 20260102T030405Z. */
function instantOf(when: string): number {
  // The example becomes 2026-01-02T03:04:05Z, which Date.parse understands.
  return Date.parse(when.replace(/^(....)(..)(..T..)(..)(..Z)$/, '$1-$2-$3:$4:$5'));
}

function same(claimed: string, right: string): boolean {
  // timingSafeEqual throws on unequal lengths. Hashing first makes both sides 64 characters long,
  // whatever was claimed.
  return timingSafeEqual(Buffer.from(sha256(claimed)), Buffer.from(sha256(right)));
}

function sha256(text: string): string {
  return createHash('sha256').update(text).digest('hex');
}

function hmac(key: string | Buffer, text: string) {
  return createHmac('sha256', key).update(text);
}
