import { hmac } from '@noble/hashes/hmac.js';
import { sha256 } from '@noble/hashes/sha2.js';
import { bytesToHex, utf8ToBytes } from '@noble/hashes/utils.js';

import type { BrokerSettings } from '../environments/environment.types';

export interface BrokerCredential {
  accessKey: string;
  secretKey: string;
  sessionToken: string;
}

/**
 * The address on which the message broker accepts a connection. It is good for a few minutes, so
 * each connection gets a fresh one. It is as secret as the credential: never log or show it.
 */
export function brokerUrl(
  { protocol, host, region, mark, query, service }: BrokerSettings,
  { accessKey, secretKey, sessionToken }: BrokerCredential,
  now: Date,
): string {
  const when = now.toISOString().replace(/[-:]|\.\d+/g, '');
  const scope = [when.slice(0, 8), region, service, `${mark.toLowerCase()}_request`];
  const fields = [
    ['Algorithm', `${mark}-HMAC-SHA256`],
    ['Credential', [accessKey, ...scope].join('/')],
    ['Date', when],
    ['SignedHeaders', 'host'],
  ];
  const signed = fields.map(([name, value]) => `${query}${name}=${encode(value)}`).join('&');

  const request = ['GET', '/mqtt', signed, `host:${host}`, '', 'host', hashOf('')].join('\n');
  const text = [`${mark}-HMAC-SHA256`, when, scope.join('/'), hashOf(request)].join('\n');
  const key = scope.reduce((made, part) => sign(made, part), utf8ToBytes(mark + secretKey));
  const signature = bytesToHex(sign(key, text));
  const token = encode(sessionToken);
  return `${protocol}://${host}/mqtt?${signed}&${query}Signature=${signature}&${query}Security-Token=${token}`;
}

const sign = (key: Uint8Array, text: string) => hmac(sha256, key, utf8ToBytes(text));

const hashOf = (text: string) => bytesToHex(sha256(utf8ToBytes(text)));

const encode = (text: string) =>
  encodeURIComponent(text).replace(
    /[!'()*]/g,
    (sign) => `%${sign.charCodeAt(0).toString(16).toUpperCase()}`,
  );
