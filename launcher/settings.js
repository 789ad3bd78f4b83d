/**
 * A public page that answers whenever the phone is online, and lets pages of any origin read it.
 * A setting of the deployment.
 */
export const PROBE_ADDRESS = 'https://www.brontile.example/index.html';
