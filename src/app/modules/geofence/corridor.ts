import { type PlainPos, destination } from '../../../platform/maps/embedded/geo';
import { angleFromCoordinate } from '../tracker/bearing';

/** From the road to either edge. */
const HALF_WIDTH_M = 100;
/** Where the edge lies, seen in the direction of travel: on the left and a little behind. */
const TO_THE_LEFT = 250;
/** At the end of the road, whatever its direction there. */
const END_BEARING = 290;

/**
 * The outline of a band around a road: along its left side to the end, and back along the other. It
 * is open, and one corner short at the start, where only the right side has one.
 */
export function corridorAround(road: readonly PlainPos[]): PlainPos[] {
  const back = [...road].reverse();
  return [
    ...leftSide(road),
    ...back.slice(0, 1).map((end) => findNextLatLong(end, END_BEARING)),
    ...leftSide(back),
  ];
}

/** One corner for every point but the first, which has no direction to come from. */
function leftSide(road: readonly PlainPos[]): PlainPos[] {
  return road.slice(1).map((to, i) => {
    const from = road[i];
    const bearing = angleFromCoordinate(from.lat, from.lng, to.lat, to.lng);
    return findNextLatLong(to, (bearing + TO_THE_LEFT) % 360);
  });
}

const findNextLatLong = (from: PlainPos, bearing: number) =>
  destination(from, HALF_WIDTH_M, bearing);
