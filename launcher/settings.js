/** A public page that answers whenever the phone is online. A setting of the deployment. */
export const PROBE_ADDRESS = 'https://www.brontile.example/index.html';
