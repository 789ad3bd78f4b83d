/*
 * Answers map queries for places, directions, roads, traffic and addresses out of `./world`.
 * Coordinates arrive as comma-separated text and go through `numbers`, which gives an empty list
 * for bad input, so that the routes fall back to a default rather than refuse.
 */
import type { Domain } from './core/services';
import {
  directions,
  place,
  placeName,
  roads,
  suggest,
  traffic,
  type BBox,
  type Place,
  type TravelMode,
} from './world';
import { clock } from './core/clock';

/**
 * Longitude and latitude of one corner, then of the opposite one. Stands in when a request brings
 * no valid box.
 */
const TOWN: BBox = [76.9, 28.3, 77.2, 28.55];

type Query = Record<string, string | string[] | undefined>;

/** The maps web services. They answer without the envelope of the other services. */
export const mapOperations: Domain = ({ app }) => {
  // A falsy answer becomes a 404. An empty list is truthy and still goes out as found.
  const get = (path: string, answer: (query: Query, id: string) => unknown) =>
    app.get(path, async ({ query, params }, reply) => {
      const found = answer(query as Query, (params as { id?: string }).id ?? '');
      return found ? found : reply.code(404).send({ message: 'Not found' });
    });

  get('/maps/services/places', ({ q, near }) => {
    // A plain point comes with the latitude first, a box with the longitude first, so the two are
    // unpacked differently.
    const point = numbers(near);
    // A box stands for its middle.
    const [longitude, latitude] =
      point.length === 4
        ? [(point[0]! + point[2]!) / 2, (point[1]! + point[3]!) / 2]
        : [point[1], point[0]];
    return suggest(
      `${q ?? ''}`,
      latitude === undefined || longitude === undefined ? undefined : { latitude, longitude },
    );
  });

  get('/maps/services/places/:id', (_, id) => {
    const found = place(id);
    return found && mapsPlace(found);
  });

  // `via` may be missing, one text or several; flat() makes a list of each.
  get('/maps/services/directions', ({ from, via, to, mode }) =>
    directions(
      `${from ?? ''}`,
      [via ?? []].flat(),
      `${to ?? ''}`,
      (mode === 'WALKING' ? 'WALKING' : 'DRIVING') satisfies TravelMode,
    ),
  );

  get('/maps/services/roads', ({ bbox, zoom }) => ({
    ...roads(boxOf(bbox), Number(zoom) || 14),
    attribution: 'Roads and their names: invented',
  }));

  get('/maps/services/traffic', ({ bbox }) => traffic(boxOf(bbox), clock.now()));

  get('/maps/api/geocode/json', ({ latlng }) => {
    const [latitude = 0, longitude = 0] = numbers(latlng);
    return { status: 'OK', results: [{ formatted_address: placeName(latitude, longitude) }] };
  });
};

function mapsPlace({ name, address, latitude: lat, longitude: lng }: Place) {
  return { name, formatted_address: address, geometry: { location: { lat, lng } } };
}

function boxOf(text: Query[string]): BBox {
  const box = numbers(text);
  return box.length === 4 ? (box as BBox) : TOWN;
}

function numbers(text: Query[string]): number[] {
  // Number('') is 0, so a missing text would pass as [0]; the test of `text` below prevents that.
  // One part that is no finite number drops the whole list.
  const found = `${text ?? ''}`.split(',').map(Number);
  return text && found.every(Number.isFinite) ? found : [];
}
