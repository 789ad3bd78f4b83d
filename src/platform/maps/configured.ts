import type {
  DirectionsRequest,
  DirectionsService,
  LatLngBounds,
  MapsPlatform,
  Place,
} from './types';

const PATIENCE_MS = 5000;
const READY = 'mapsPlatformReady';

/** What of the script isn't in our own surface. */
interface Script extends Omit<MapsPlatform, 'places'> {
  places: {
    AutocompleteSessionToken: new () => object;
    AutocompleteSuggestion: {
      fetchAutocompleteSuggestions(request: object): Promise<{ suggestions: Suggestion[] }>;
    };
    Place: new (options: { id: string }) => PlaceRecord;
  };
}
interface Suggestion {
  placePrediction?: Prediction;
}
interface Prediction {
  placeId: string;
  text: { text: string };
  toPlace(): PlaceRecord;
}
interface PlaceRecord {
  displayName?: string;
  formattedAddress?: string;
  location?: NonNullable<Place['geometry']>['location'];
  viewport?: LatLngBounds;
  fetchFields(request: { fields: string[] }): Promise<unknown>;
}

/** Has somebody told that the platform refuses its key: it says so late, and its maps stay empty. */
export function hearRefusal(tell: () => void): void {
  Object.assign(window, { gm_authFailure: tell });
}

/** The configured platform's own script. Fails when it isn't there after five seconds. */
export async function configuredPlatform(key: string): Promise<MapsPlatform> {
  const script = await loadScript(key);
  return { ...script, DirectionsService: directionsOf(script), places: placesOf(script) };
}

function loadScript(key: string): Promise<Script> {
  return new Promise((resolve, reject) => {
    const page = window as unknown as Record<string, unknown> & { google: { maps: Script } };
    page[READY] = () => resolve(page.google.maps);
    const element = document.createElement('script');
    const query = new URLSearchParams({ key, libraries: 'places', callback: READY });
    element.src = `https://maps.googleapis.com/maps/api/js?${query}`;
    element.async = true;
    // No event of the element goes into a message: its address holds the key.
    element.onerror = () => reject(new Error('Its script could not be loaded.'));
    document.head.append(element);
    setTimeout(() => reject(new Error('Its script took too long.')), PATIENCE_MS);
  });
}

/** `route` also returns a promise, which fails with the status that `done` has had already. */
function directionsOf(script: Script): new () => DirectionsService {
  return class {
    private readonly service = new script.DirectionsService();

    route(request: DirectionsRequest, done: Parameters<DirectionsService['route']>[1]): void {
      const answer = this.service.route(request, done) as unknown as Promise<unknown> | undefined;
      answer?.catch(() => undefined);
    }
  };
}

function placesOf({ places }: Script): MapsPlatform['places'] {
  // One token from the first letter to the chosen place: they count as one search.
  let sessionToken: object | undefined;
  // A place made of its prediction knows the token; one made of its id is billed apart.
  const predictions = new Map<string, Prediction>();
  return {
    async suggest(input, near) {
      sessionToken ??= new places.AutocompleteSessionToken();
      const { suggestions } = await places.AutocompleteSuggestion.fetchAutocompleteSuggestions({
        input,
        sessionToken,
        locationBias: near,
      });
      return suggestions.flatMap(({ placePrediction: found }) => {
        if (!found) return [];
        predictions.set(found.placeId, found);
        return [{ id: found.placeId, text: found.text.text }];
      });
    },
    async details(id) {
      const place = predictions.get(id)?.toPlace() ?? new places.Place({ id });
      await place.fetchFields({
        fields: ['displayName', 'formattedAddress', 'location', 'viewport'],
      });
      sessionToken = undefined;
      predictions.clear();
      const { displayName, formattedAddress, location, viewport } = place;
      return {
        name: displayName ?? '',
        formatted_address: formattedAddress,
        geometry: location && { location, viewport },
      };
    },
  };
}
