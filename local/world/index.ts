/**
 * The invented town of Varelipur and the fleet that drives in it. Everything follows from the
 * vehicle and the time alone, so a map, a list and a report always tell the same story.
 */
import type {
  BBox,
  BusRoute,
  BusRun,
  DirectionsAnswer,
  Driver,
  Fix,
  Journey,
  LatLng,
  Place,
  Point,
  Roads,
  Stop,
  Traffic,
  TravelMode,
  WorldVehicle,
} from './types';
import { addressAt, loopPoint, loopSide } from './first-draft';

export * from './types';

const HOUR = 3_600_000;
const KINDS = ['car', 'bus', 'truck', 'mobile', 'raft', 'device'] as const;

export const drivers: Driver[] = Array.from({ length: 30 }, (_, i) => ({
  id: 501 + i,
  name: `Driver ${i + 1}`,
  mobile: `98${String(10_000_000 + i * 7919)}`,
  rfid: `00${40_000 + i * 37}`,
}));

export const vehicles: WorldVehicle[] = Array.from({ length: 40 }, (_, i) => ({
  id: 101 + i,
  deviceId: i === 39 ? 0 : 1001 + i,
  uniqueId: i === 39 ? '' : String(860_000_000_000_000 + i * 104_729),
  name: `Vehicle ${i + 1}`,
  plate: `VR 07 ${1000 + i * 13}`,
  kind: KINDS[i % 10 < 6 ? 0 : (i % 5) + 1],
  make: 'Tarang',
  model: 'One',
  driverId: i < 30 ? 501 + i : null,
  routeId: i === 6 ? 1 : null,
  habit: i === 39 ? 'no-device' : i === 38 ? 'never' : i === 37 ? 'silent' : 'drives',
}));

/** The last fix at that time. A silent vehicle's stays old; one never heard of has none. */
export function at(vehicleId: number, time: number): Fix | null {
  const vehicle = vehicles.find((v) => v.id === vehicleId);
  if (!vehicle || vehicle.habit === 'never' || vehicle.habit === 'no-device') return null;
  const heard =
    vehicle.habit === 'silent' ? Math.min(time, Math.floor(time / 6e8) * 6e8 - 3e8) : time;
  const hour = Math.floor(heard / HOUR);
  const driving = heard - hour * HOUR < 0.75 * HOUR;
  const sent = driving ? Math.floor(heard / 10_000) * 10_000 : hour * HOUR + 0.75 * HOUR;
  const km = ((sent / HOUR) * 30) % (8 * loopSide(vehicleId));
  return {
    time: sent,
    ...loopPoint(vehicleId, km),
    speedKnots: driving ? 16 : 0,
    ignition: driving,
    odometerKm: 20_000 + km,
  };
}

/** What the device sent in `from <= time < to`. */
export function fixes(vehicleId: number, from: number, to: number): Fix[] {
  const found: Fix[] = [];
  for (let t = from; t < to; t += 10_000) {
    const fix = at(vehicleId, t);
    if (fix && fix.time >= from && fix.time !== found.at(-1)?.time) found.push(fix);
  }
  return found;
}

/** Journeys that touch the window, oldest first. */
export function journeys(vehicleId: number, from: number, to: number): Journey[] {
  const found: Journey[] = [];
  for (let start = Math.floor(from / HOUR) * HOUR; start < to; start += HOUR) {
    const end = start + 0.75 * HOUR;
    const [a, b] = [at(vehicleId, start), at(vehicleId, end)];
    if (!a || !b || end > to) continue;
    found.push({
      vehicleId,
      start,
      end,
      from: placeName(a.latitude, a.longitude),
      to: placeName(b.latitude, b.longitude),
      km: 22.5,
      maxKnots: 16,
      driverId: vehicles.find((v) => v.id === vehicleId)?.driverId ?? null,
    });
  }
  return found;
}

export function stops(vehicleId: number, from: number, to: number): Stop[] {
  return journeys(vehicleId, from, to).map((journey) => {
    const { latitude, longitude } = at(vehicleId, journey.end)!;
    return {
      start: journey.end,
      end: journey.end + HOUR / 4,
      latitude,
      longitude,
      place: journey.to,
    };
  });
}

export const places: Place[] = [
  ['Varelipur Junction', 'station', 28.41, 77.05],
  ['Saraswati Model School', 'school', 28.44, 77.03],
  ['City Hospital', 'hospital', 28.425, 77.06],
].map(([name, kind, latitude, longitude], i) => ({
  id: `p${i + 1}`,
  name: String(name),
  kind: String(kind),
  latitude: Number(latitude),
  longitude: Number(longitude),
  address: addressAt(Number(latitude), Number(longitude)),
}));

export const busRoutes: BusRoute[] = [
  {
    id: 1,
    name: 'Route 1',
    vehicleId: 107,
    stops: places.map((place, i) => ({
      ...place,
      id: i + 1,
      due: { morning: 420 + i * 10, afternoon: 870 - i * 10 },
    })),
  },
];

/** The rounds of a route that started in the window. */
export function busRuns(_routeId: number, _from: number, _to: number): BusRun[] {
  return [];
}

/** The full address of a point; every point has one. */
export function placeName(latitude: number, longitude: number): string {
  return addressAt(latitude, longitude);
}

export function place(id: string): Place | null {
  return places.find((p) => p.id === id) ?? null;
}

export function suggest(text: string, _near?: Point): { id: string; text: string }[] {
  const wanted = text.toLowerCase();
  return places
    .filter((p) => p.name.toLowerCase().includes(wanted))
    .map((p) => ({ id: p.id, text: `${p.name}, ${p.address}` }));
}

/** `from`, `via` and `to` are places, addresses or "lat,lng". The order of `via` is kept. */
export function directions(
  from: string,
  via: string[],
  to: string,
  _mode: TravelMode = 'DRIVING',
): DirectionsAnswer {
  const points = [from, ...via, to].map((text): LatLng | null => {
    const [lat, lng] = text.split(',').map(Number);
    if (Number.isFinite(lat) && Number.isFinite(lng)) return { lat, lng };
    const known = places.find((p) => text.toLowerCase().startsWith(p.name.toLowerCase()));
    return known ? { lat: known.latitude, lng: known.longitude } : null;
  });
  if (points.some((p) => !p)) return { status: 'NOT_FOUND', routes: [] };
  return { status: 'OK', routes: [{ overview_path: points as LatLng[], legs: [] }] };
}

export function roads(_bbox: BBox, _zoom: number): Roads {
  return {
    type: 'FeatureCollection',
    features: vehicles.map(({ id }) => ({
      type: 'Feature',
      properties: { name: 'Ring Road', class: 'arterial' },
      geometry: {
        type: 'LineString',
        coordinates: [0, 2, 4, 6, 8].map((side) => {
          const { latitude, longitude } = loopPoint(id, side * loopSide(id) - 1e-9);
          return [longitude, latitude];
        }),
      },
    })),
  };
}

export function traffic(_bbox: BBox, _time = Date.now()): Traffic {
  return { type: 'FeatureCollection', features: [] };
}
