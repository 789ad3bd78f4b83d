const toRadian = (degrees: number) => (degrees * Math.PI) / 180;

/** The direction from a first point to a second one, in degrees clockwise from north. */
export function angleFromCoordinate(
  latitude1: number,
  longitude1: number,
  latitude2: number,
  longitude2: number,
): number {
  const [from, to] = [toRadian(latitude1), toRadian(latitude2)];
  const turn = toRadian(longitude2 - longitude1);
  const y = Math.sin(turn) * Math.cos(to);
  const x = Math.cos(from) * Math.sin(to) - Math.sin(from) * Math.cos(to) * Math.cos(turn);
  return ((Math.atan2(y, x) * 180) / Math.PI + 360) % 360;
}
