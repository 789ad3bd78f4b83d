/** Square loops to drive on until the streets are laid out. */
export const KM_PER_DEGREE = { latitude: 110.8, longitude: 98 };

/**
 * Half the side of a vehicle's square in kilometres, from 1 to about 3.67. Vehicle 101 gets 1 + 2
 * / 3.
 */
export const loopSide = (vehicleId: number) => 1 + (vehicleId % 9) / 3;

export function loopPoint(vehicleId: number, km: number) {
  const half = loopSide(vehicleId);
  // The remainder is taken twice because it keeps the sign in JavaScript; a negative km would
  // otherwise pick no side below.
  const along = ((km % (8 * half)) + 8 * half) % (8 * half);
  const side = Math.floor(along / (2 * half));
  const rest = along - side * 2 * half - half;
  const [x, y] = [
    [rest, half],
    [half, -rest],
    [-rest, -half],
    [-half, rest],
  ][side];
  return {
    latitude: 28.42 + y / KM_PER_DEGREE.latitude,
    longitude: 77.04 + x / KM_PER_DEGREE.longitude,
    course: [90, 180, 270, 0][side],
  };
}

export const addressAt = (latitude: number, longitude: number) =>
  `${Math.abs(Math.round(latitude * 1e4)) % 300}, Ring Road, Varelipur (${longitude.toFixed(2)})`;
