import { createHash, createHmac, timingSafeEqual } from 'node:crypto';
import { MINUTE } from './core/clock';

/** Words of the signature scheme; a deployment's broker may use others. */
export const SCHEME = { mark: 'ZOR4', query: 'X-Zor-', service: 'iot-broker' };

const OLDEST = 5 * MINUTE;

export interface Credential {
  accessKey: string;
  secretKey: string;
  sessionToken: string;
  exp: number;
}

/** The credential with which a broker address was signed; none if the address isn't good now. */
export function signerOf<C extends Credential>(
  address: { host: string; path: string },
  findCredential: (accessKey: string) => C | undefined,
  now: number,
): C | undefined {
  const [path, query = ''] = address.path.split('?');
  const given = new URLSearchParams(query);
  const read = (name: string) => given.get(SCHEME.query + name) ?? '';
  const [accessKey = '', day = '', region = '', service = '', end = ''] =
    read('Credential').split('/');
  const credential = findCredential(accessKey);
  const when = read('Date');
  const scope = `${day}/${region}/${service}/${end}`;
  if (
    !credential ||
    credential.exp <= now ||
    credential.sessionToken !== read('Security-Token') ||
    read('Algorithm') !== `${SCHEME.mark}-HMAC-SHA256` ||
    service !== SCHEME.service ||
    !when.startsWith(day) ||
    !(Math.abs(now - instantOf(when)) < OLDEST)
  ) {
    return undefined;
  }

  const signed = query
    .split('&')
    .filter((pair) => !/^(Signature|Security-Token)=/.test(pair.slice(SCHEME.query.length)));
  const request = ['GET', path, signed.join('&'), `host:${address.host}`, '', 'host', sha256('')];
  const text = [read('Algorithm'), when, scope, sha256(request.join('\n'))].join('\n');
  const key = [day, region, service, end].reduce<string | Buffer>(
    (previous, part) => hmac(previous, part).digest(),
    SCHEME.mark + credential.secretKey,
  );
  const signature = Buffer.from(hmac(key, text).digest('hex'));
  const claimed = Buffer.from(read('Signature'));
  return claimed.length === signature.length && timingSafeEqual(claimed, signature)
    ? credential
    : undefined;
}

/** Reads a time such as 20260102T030405Z. */
function instantOf(when: string): number {
  return Date.parse(when.replace(/^(....)(..)(..T..)(..)(..Z)$/, '$1-$2-$3:$4:$5'));
}

function sha256(text: string): string {
  return createHash('sha256').update(text).digest('hex');
}

function hmac(key: string | Buffer, text: string) {
  return createHmac('sha256', key).update(text);
}
