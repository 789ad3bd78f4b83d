import type { Environment } from './environment.types';

/** The web build. As shipped it talks to the local server of `npm start`. */
export const environment: Environment = {
  production: true,
  iamBaseUrl: '/iam/prod/',
  apiBaseUrl: '/api/prod/',
  build: 'web',
  appId: 'MOB',
  viewStatePassPhrase: '#',
  planKey: 'FLEETQUARTERLY1',
  maps: {
    mapsKey: '',
    servicesBase: '/maps/services/',
    geocodingBase: '/',
    geocodingKey: '',
  },
  broker: {
    protocol: location.protocol === 'https:' ? 'wss' : 'ws',
    host: location.host,
    region: 'local-1',
    mark: 'ZOR4',
    query: 'X-Zor-',
    service: 'iot-broker',
  },
  push: null,
};
