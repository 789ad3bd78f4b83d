/*
 * Checks that view data survives the trip into an address segment and back, that a segment written
 * by openssl can be read, and that unreadable ones give null instead of an error.
 */
import { TestBed } from '@angular/core/testing';

import { DataEncryptionService } from './data-encryption.service';
import { StateDataResolverService } from './state-data-resolver.service';

// Written by: openssl enc -aes-256-cbc -md md5 -pass 'pass:#' -a -A
const BY_OPENSSL =
  'U2FsdGVkX1+bImz9QQBPUcWVUPOztAJRiV5pznmLU8igSaevuLtTY9f4v+QfCQCGLW1SzNHdWbxGCxXn3ulsrg==';

describe('view state in an address', () => {
  it('reads what openssl wrote', () => {
    const state = TestBed.inject(StateDataResolverService).parse(BY_OPENSSL);
    expect(state).toEqual({ geofenceid: 7, name: 'Dépôt' });
  });

  it('comes back as it was, in one segment, whatever the salt brings', () => {
    const encryption = TestBed.inject(DataEncryptionService);
    const segments = Array.from({ length: 300 }, () => encryption.encryptMsg('{"vehicleId":12}'));

    expect(new Set(segments).size).toBe(300);
    // Makes sure that the replacement was exercised at all: with random salts, 300 segments
    // without a single "/" in their Base64 are practically impossible.
    expect(segments.some((segment) => segment.includes('SLASH'))).toBe(true);
    expect(segments.filter((segment) => segment.includes('/'))).toEqual([]);
    expect(segments.filter((s) => encryption.decryptMsg(s) !== '{"vehicleId":12}')).toEqual([]);
  });

  // Cutting characters off either end leaves a cipher that isn't made of whole 16-byte blocks.
  it.each(['', 'nothing of ours', 'U2FsdGVkX18=', BY_OPENSSL.slice(0, -8), BY_OPENSSL.slice(4)])(
    'takes "%s" for no data',
    (segment) => expect(TestBed.inject(StateDataResolverService).parse(segment)).toBeNull(),
  );
});
