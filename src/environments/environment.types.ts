/** Settings of a deployment. README.md lists them with what they change. */
export interface Environment {
  /** False: every error also goes to the console. */
  production: boolean;
  /** Base of the identity service; ends in "/prod/". */
  iamBaseUrl: string;
  /** Base of the application API; ends in "/prod/". */
  apiBaseUrl: string;
  /** "app" is the phone build, anything else the web build. */
  build: string;
  /** Sent as the header `appId` by the phone build. "QVN" has no map column. */
  appId: string;
  /** Shared by all builds that open each other's addresses. */
  viewStatePassPhrase: string;
  /** Which plan the payment pages offer: 15 capital letters and digits. */
  planKey: string;
  maps: MapsSettings;
  broker: BrokerSettings;
  /** Push messages of the web build; null: none. */
  push: PushSettings | null;
}

export interface MapsSettings {
  /** With a key the configured maps platform draws the maps, without one the embedded one. */
  mapsKey: string;
  /** Places, directions, roads and traffic for the embedded maps; ends in "/". */
  servicesBase: string;
  /** Origin of the reverse-geocoding service; ends in "/". */
  geocodingBase: string;
  geocodingKey: string;
  /** Map tiles in place of the painted base map. */
  tiles?: { url: string; attribution: string; maxZoom?: number };
  /** Address of a file of country outlines (TopoJSON) in place of the built-in one. */
  outlines?: string;
  /** Address of pictures 1 to 5 for ever larger clusters, without "1.png", in place of our own. */
  clusterPictures?: string;
  /** Address of the picture where a trip starts, in place of our own. */
  startMarker?: string;
}

export interface BrokerSettings {
  protocol: 'ws' | 'wss';
  /** Host, with its port where that isn't the protocol's own. */
  host: string;
  region: string;
  /** Words of the broker's signature scheme. */
  mark: string;
  query: string;
  service: string;
}

export interface PushSettings {
  /** The public key with which the API signs its push messages, in URL-safe Base64. */
  applicationServerKey: string;
}
