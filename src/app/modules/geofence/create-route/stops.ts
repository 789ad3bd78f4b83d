/*
 * Brings places found on the map and stored stopping points into one form, Stop, and turns lists
 * of stops into a directions request or a route record. The order of the list is the order of
 * travel in both results.
 */
import type { DirectionsRequest } from '../../../../platform/maps';
import type { Id, RouteRecord, StoppagePoint } from '../../../entity';
import { toNumber } from '../../../utils';
import type { FoundPlace } from '../../tracker';

export interface Stop {
  name: string;
  formatted_address: string;
  lat: number;
  lng: number;
}

export function createPlacesFromGooglePlaces(place: FoundPlace): Stop {
  const { name, formatted_address = '', geometry } = place;
  const { location } = geometry;
  return { name, formatted_address, lat: location.lat(), lng: location.lng() };
}

/**
 * The stored priority is not carried over, so the caller has to keep the points in order.
 */
export function createPlacesFromStoppingPoints({ name, latitude, longitude }: StoppagePoint): Stop {
  return { name, formatted_address: '', lat: toNumber(latitude), lng: toNumber(longitude) };
}

/** From the first stop to the last, through all of them. */
export function roadThrough(stops: readonly Stop[]) {
  // At least one stop is needed, since an empty list leaves nothing to take apart here. A single
  // stop becomes both origin and destination.
  const end = ({ name, formatted_address }: Stop) => name + formatted_address;
  return {
    origin: end(stops[0]),
    destination: end(stops[stops.length - 1]),
    waypoints: stops.map(({ name, formatted_address }) => ({
      location: `${name} ${formatted_address}`,
    })),
  } satisfies Partial<DirectionsRequest>;
}

/**
 * Priorities are numbered afresh from the position, so the third stop gets 3 whatever it had
 * before. A null id leaves the key out.
 */
export function routeRecord(
  routeName: string,
  stops: readonly Stop[],
  routeId: Id | null,
): RouteRecord {
  return {
    routeName,
    stoppagePoints: stops.map(({ name, formatted_address, lat, lng }, index) => ({
      latitude: lat,
      longitude: lng,
      name: [name, formatted_address].filter(Boolean).join(' '),
      priority: index + 1,
    })),
    ...(routeId === null ? {} : { routeId }),
  };
}
