/*
 * Turns requests for directions and places into web service queries, and the plain JSON answers
 * into the objects that the platform's types promise. Both adapters share the `WebServices` they
 * are given, which builds the address and fetches. Directions report failure as a status through
 * their callback, while places return promises that reject when the fetch does.
 */
import type { Directions, DirectionsService, MapsPlatform, Place, Pos } from '../types';
import { fetchJson } from './fetch-json';
import { LatLng, LatLngBounds, plain, type PlainPos } from './geo';

/** Fetches JSON of the maps web services. */
export class WebServices {
  /**
   * `base` must end with a slash, since the path is appended as it is.
   */
  constructor(private readonly base: string) {}

  get<T>(path: string, query: [name: string, value: string][] = []): Promise<T> {
    return fetchJson(`Maps service "${path}"`, `${this.base}${path}?${new URLSearchParams(query)}`);
  }
}

const UNKNOWN = 'UNKNOWN_ERROR';

interface DirectionsAnswer {
  status: string;
  routes: {
    overview_path: PlainPos[];
    legs: Directions['routes'][number]['legs'];
  }[];
}

export function directionsServiceOf(services: WebServices): new () => DirectionsService {
  return class implements DirectionsService {
    route(...[request, done]: Parameters<DirectionsService['route']>): void {
      const query: [string, string][] = [
        ['from', placeText(request.origin)],
        ...(request.waypoints ?? []).map(({ location }): [string, string] => ['via', location]),
        ['to', placeText(request.destination)],
        ['mode', request.travelMode],
      ];
      // `catch` stands before the last `then`, so an error thrown by `done` itself can't call
      // `done` a second time. It also covers an answer without `routes`, where reading the length
      // throws.
      services
        .get<DirectionsAnswer>('directions', query)
        .then(({ status, routes }): Parameters<typeof done> => {
          if (status !== 'OK') return [null, status || UNKNOWN];
          if (!routes.length) return [null, 'ZERO_RESULTS'];
          return [{ request, routes: routes.map(toRoute) } as Directions, status];
        })
        // Not reached, or not to be understood.
        .catch((): Parameters<typeof done> => [null, UNKNOWN])
        .then((answer) => done(...answer));
    }
  };
}

/**
 * Latitude comes first here, whereas `near` in `suggest` puts longitude first.
 */
function placeText(place: string | Pos): string {
  if (typeof place === 'string') return place;
  const { lat, lng } = plain(place);
  return `${lat},${lng}`;
}

/**
 * Each point is compared with the one before it in the full path; the first has none and stays.
 * Latitudes 1, 1, 2, 1 at one longitude become 1, 2, 1.
 */
function toRoute({ overview_path, legs }: DirectionsAnswer['routes'][number]) {
  return {
    // A stop that the route is asked through twice in a row is one point of it.
    overview_path: overview_path
      .filter(({ lat, lng }, i, path) => lat !== path[i - 1]?.lat || lng !== path[i - 1]?.lng)
      .map(({ lat, lng }) => new LatLng(lat, lng)),
    legs: legs.map(({ steps }) => ({
      // Instructions are markup on every platform; the service sends plain text.
      steps: steps.map((step) => ({ ...step, instructions: escaped(step.instructions) })),
    })),
  };
}

/**
 * One pass, so the `&` of a new entity isn't escaped again: a less-than sign becomes `&#60;`.
 */
const escaped = (text: string) => text.replace(/[&<>"]/g, (sign) => `&#${sign.charCodeAt(0)};`);

interface PlaceAnswer extends Omit<Place, 'geometry'> {
  geometry?: {
    location: PlainPos;
    viewport?: { north: number; south: number; east: number; west: number };
  };
}

export function placesOf(services: WebServices): MapsPlatform['places'] {
  return {
    suggest(text, near) {
      const query: [string, string][] = [['q', text]];
      if (near) {
        const [a, b] = [near.getSouthWest(), near.getNorthEast()];
        // West, south, east, north, joined by commas.
        query.push(['near', [a.lng(), a.lat(), b.lng(), b.lat()].join()]);
      }
      return services.get('places', query);
    },

    async details(id) {
      const { geometry, ...place } = await services.get<PlaceAnswer>(
        `places/${encodeURIComponent(id)}`,
      );
      if (!geometry) return place;
      const { location, viewport: box } = geometry;
      // Stays undefined when the answer has no box.
      const viewport =
        box &&
        new LatLngBounds()
          .extend({ lat: box.south, lng: box.west })
          .extend({ lat: box.north, lng: box.east });
      return { ...place, geometry: { location: new LatLng(location.lat, location.lng), viewport } };
    },
  };
}
