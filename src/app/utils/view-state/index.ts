// A door of its own: the sign-in page has no use for the encryption behind it.
export { DataEncryptionService } from './data-encryption.service';
export { StateDataResolverService } from './state-data-resolver.service';
