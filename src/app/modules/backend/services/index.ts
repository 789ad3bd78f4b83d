export { ApplicationBackendService } from './application-backend.service';
export { BaseHttpService } from './base-http.service';
export type { NoAnswer, PlainAnswer } from './envelope';
export { fill } from './fill';
export { PlainHttpClient } from './plain-http-client';
export { provideRestLayer } from './provide-rest-layer';
export { terminateSession } from './session-end';
