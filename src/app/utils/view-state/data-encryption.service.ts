import { Injectable } from '@angular/core';
import { cbc } from '@noble/ciphers/aes.js';
import { md5 } from '@noble/hashes/legacy.js';

import { environment } from '../../../environments/environment';

const MARKER = new TextEncoder().encode('Salted__');
const SALT_LENGTH = 8;
const KEY_LENGTH = 32;
const IV_LENGTH = 16;

/**
 * Texts as one segment of an address: AES-256-CBC in the salted format of
 * `openssl enc -aes-256-cbc -md md5`, in Base64 with "SLASH" for every "/".
 */
@Injectable({ providedIn: 'root' })
export class DataEncryptionService {
  encryptMsg(text: string): string {
    for (;;) {
      const salt = crypto.getRandomValues(new Uint8Array(SALT_LENGTH));
      const { key, iv } = derive(salt);
      const cipher = cbc(key, iv).encrypt(new TextEncoder().encode(text));
      const base64 = btoa(binaryText(concat(MARKER, salt, cipher)));
      // By chance the Base64 text may hold the word itself, which would be read back as a "/".
      if (!base64.includes('SLASH')) return base64.replaceAll('/', 'SLASH');
    }
  }

  /** Fails when the segment isn't one of ours. */
  decryptMsg(segment: string): string {
    const bytes = Uint8Array.from(atob(segment.replaceAll('SLASH', '/')), (c) => c.charCodeAt(0));
    const start = MARKER.length + SALT_LENGTH;
    const { key, iv } = derive(bytes.subarray(MARKER.length, start));
    const plain = cbc(key, iv).decrypt(bytes.subarray(start));
    return new TextDecoder('utf-8', { fatal: true }).decode(plain);
  }
}

/** OpenSSL's EVP_BytesToKey with MD5 and one iteration. */
function derive(salt: Uint8Array): { key: Uint8Array; iv: Uint8Array } {
  const passPhrase = new TextEncoder().encode(environment.viewStatePassPhrase);
  let block = new Uint8Array();
  let derived = new Uint8Array();
  while (derived.length < KEY_LENGTH + IV_LENGTH) {
    block = md5(concat(block, passPhrase, salt)) as Uint8Array<ArrayBuffer>;
    derived = concat(derived, block);
  }
  return {
    key: derived.slice(0, KEY_LENGTH),
    iv: derived.slice(KEY_LENGTH, KEY_LENGTH + IV_LENGTH),
  };
}

function concat(...parts: Uint8Array[]): Uint8Array<ArrayBuffer> {
  const whole = new Uint8Array(parts.reduce((length, part) => length + part.length, 0));
  let at = 0;
  for (const part of parts) {
    whole.set(part, at);
    at += part.length;
  }
  return whole;
}

function binaryText(bytes: Uint8Array): string {
  return Array.from(bytes, (byte) => String.fromCharCode(byte)).join('');
}
