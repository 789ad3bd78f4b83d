/** The whole world as a square: x and y from 0 to 1, north up, as map tiles divide it. */
export const mercatorX = (lng: number) => lng / 360 + 0.5;

export function mercatorY(lat: number): number {
  const sin = Math.sin((Math.max(-85.0511, Math.min(85.0511, lat)) * Math.PI) / 180);
  return 0.5 - Math.log((1 + sin) / (1 - sin)) / (4 * Math.PI);
}

export const longitudeOf = (x: number) => (x - 0.5) * 360;

export const latitudeOf = (y: number) =>
  (Math.atan(Math.sinh(Math.PI * (1 - 2 * y))) * 180) / Math.PI;
