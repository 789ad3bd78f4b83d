import type { LatLng as Point, LatLngBounds as Bounds, Pos } from '../types';

const RADIANS = Math.PI / 180;
const EARTH_RADIUS_M = 6371008.8;

export class LatLng implements Point {
  constructor(
    private readonly latitude: number,
    private readonly longitude: number,
  ) {}

  lat(): number {
    return this.latitude;
  }
  lng(): number {
    return this.longitude;
  }
}

/**
 * A box of latitudes and longitudes. Points that are no numbers leave it as it is. Across the date
 * line its east goes on beyond 180 degrees, or its west beyond -180.
 */
export class LatLngBounds implements Bounds {
  constructor(
    private south = Infinity,
    private west = Infinity,
    private north = -Infinity,
    private east = -Infinity,
  ) {}

  extend(pos: Pos): this {
    const { lat, lng: given } = plain(pos);
    if (!isPlace({ lat, lng: given })) return this;
    const isEmpty = this.west > this.east;
    const lng = isEmpty ? given : nearest(given, (this.west + this.east) / 2);
    this.south = Math.min(this.south, lat);
    this.north = Math.max(this.north, lat);
    this.west = Math.min(this.west, lng);
    this.east = Math.max(this.east, lng);
    return this;
  }
  getCenter(): LatLng {
    return new LatLng((this.south + this.north) / 2, (this.west + this.east) / 2);
  }
  getNorthEast(): LatLng {
    return new LatLng(this.north, this.east);
  }
  getSouthWest(): LatLng {
    return new LatLng(this.south, this.west);
  }
}

/** The same longitude, on the same side of the date line as another one. */
export const nearest = (lng: number, other: number) => lng + 360 * Math.round((other - lng) / 360);

export interface PlainPos {
  lat: number;
  lng: number;
}

export function plain(pos: Pos): PlainPos {
  const { lat, lng } = pos;
  return typeof lat === 'function'
    ? { lat: (pos as Point).lat(), lng: (pos as Point).lng() }
    : { lat, lng: lng as number };
}

export const toLatLng = ({ lat, lng }: PlainPos) => new LatLng(lat, lng);

export const isPlace = ({ lat, lng }: PlainPos) => Math.abs(lat) <= 90 && Number.isFinite(lng);

export function distanceM(a: PlainPos, b: PlainPos): number {
  const sinLat = Math.sin(((b.lat - a.lat) * RADIANS) / 2);
  const sinLng = Math.sin(((b.lng - a.lng) * RADIANS) / 2);
  const h = sinLat ** 2 + Math.cos(a.lat * RADIANS) * Math.cos(b.lat * RADIANS) * sinLng ** 2;
  return 2 * EARTH_RADIUS_M * Math.asin(Math.min(1, Math.sqrt(h)));
}

/** The point reached from `from` after `metres` towards `course` (degrees clockwise from north). */
export function destination(from: PlainPos, metres: number, course: number): PlainPos {
  const angle = metres / EARTH_RADIUS_M;
  const lat = from.lat * RADIANS;
  const sinLat =
    Math.sin(lat) * Math.cos(angle) + Math.cos(lat) * Math.sin(angle) * Math.cos(course * RADIANS);
  const turn = Math.atan2(
    Math.sin(course * RADIANS) * Math.sin(angle) * Math.cos(lat),
    Math.cos(angle) - Math.sin(lat) * sinLat,
  );
  return { lat: Math.asin(sinLat) / RADIANS, lng: from.lng + turn / RADIANS };
}

const LONGEST_STRAIGHT_M = 25_000;

/** The line's points, and more of them where it is long enough for the earth's curve to show. */
export function greatCircle(points: readonly PlainPos[]): PlainPos[] {
  const line: PlainPos[] = [];
  points.forEach((to, i) => {
    const from = points[i - 1];
    // Far shorter than the limit in any direction: spares the sines for the usual trip.
    if (from && Math.abs(to.lat - from.lat) + Math.abs(to.lng - from.lng) > 0.15) {
      line.push(...between(from, to));
    }
    line.push(to);
  });
  return line;
}

function between(from: PlainPos, to: PlainPos): PlainPos[] {
  const metres = distanceM(from, to);
  const pieces = Math.min(400, Math.ceil(metres / LONGEST_STRAIGHT_M));
  const angle = metres / EARTH_RADIUS_M;
  const [a, b] = [vector(from), vector(to)];
  return Array.from({ length: pieces - 1 }, (_, i) => {
    const part = (i + 1) / pieces;
    const [wa, wb] = [Math.sin((1 - part) * angle), Math.sin(part * angle)];
    const [x, y, z] = a.map((value, axis) => wa * value + wb * b[axis]);
    return { lat: Math.atan2(z, Math.hypot(x, y)) / RADIANS, lng: Math.atan2(y, x) / RADIANS };
  });
}

function vector({ lat, lng }: PlainPos): number[] {
  const [phi, lambda] = [lat * RADIANS, lng * RADIANS];
  return [Math.cos(phi) * Math.cos(lambda), Math.cos(phi) * Math.sin(lambda), Math.sin(phi)];
}
