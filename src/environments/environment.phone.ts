import type { Environment } from './environment.types';

/** The phone package. It has no origin of its own, so every address is a full one. */
export const environment: Environment = {
  production: true,
  iamBaseUrl: 'http://10.0.2.2:4300/iam/prod/',
  apiBaseUrl: 'http://10.0.2.2:4300/api/prod/',
  build: 'app',
  appId: 'MOB',
  viewStatePassPhrase: '#',
  planKey: 'FLEETQUARTERLY1',
  maps: {
    mapsKey: '',
    servicesBase: 'http://10.0.2.2:4300/maps/services/',
    geocodingBase: 'http://10.0.2.2:4300/',
    geocodingKey: '',
  },
  broker: {
    protocol: 'ws',
    host: '10.0.2.2:4300',
    region: 'local-1',
    mark: 'ZOR4',
    query: 'X-Zor-',
    service: 'iot-broker',
  },
  push: null,
};
