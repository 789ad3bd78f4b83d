import { type Box, isWithin } from '../embedded/base-map/box';
import type { Taken } from '../embedded/base-map/taken';
import type { Px } from '../types';

/** A name's middle, in pixels from its thing, and its size. */
export interface NamePlace extends Px {
  width: number;
  height: number;
}

/** A thing on the map with its name beside it. */
export interface Named {
  readonly name: string;
  /** Where the name usually stands. Undefined while it can't be seen. */
  namePlace(): NamePlace | undefined;
  /** Puts the name's middle elsewhere. Undefined: there is no room for it. */
  moveName(to?: Px): void;
}

interface Placed {
  thing: Partial<Named>;
  at: Px;
}

/** Near things may touch each other: less than what a vehicle's picture takes. */
const THING_PX = 34;
const GAP_PX = 2;
const FURTHEST_PX = 170;

/**
 * Moves names that would cover other things or their names, or reach out of the view: to another side,
 * in a crowd further out. `taken` holds what else must stay free.
 */
export function makeRoom(things: readonly Placed[], taken: Taken, view?: Box): void {
  for (const { at } of things) taken.take([boxAround(at, THING_PX)]);
  // Read before anything moves: one look at the page's layout then serves them all.
  const usual = things.map(({ thing }) => thing.namePlace?.());
  things.forEach(({ thing, at }, i) => {
    const place = usual[i];
    if (!place) return;
    const boxAt = (spot: Px) => {
      const middle = { x: at.x + spot.x, y: at.y + spot.y };
      return boxAround(middle, place.width + GAP_PX, place.height + GAP_PX);
    };
    const isSeen = view && isWithin(boxAround(at, 0), view);
    let best: Px | undefined;
    for (const spot of spotsFor(place)) {
      const box = boxAt(spot);
      if (!taken.isFree([box])) continue;
      best ??= spot;
      if (isSeen && !isWithin(box, view)) continue;
      best = spot;
      break;
    }
    if (best) taken.take([boxAt(best)]);
    thing.moveName!(best);
  });
}

export const boxAround = ({ x, y }: Px, width: number, height = width): Box => ({
  x0: x - width / 2,
  y0: y - height / 2,
  x1: x + width / 2,
  y1: y + height / 2,
});

/** Above, below, right, left, then all around. */
function* spotsFor({ y, width }: NamePlace): Generator<Px> {
  yield { x: 0, y };
  yield { x: 0, y: -y };
  const beside = (width + THING_PX) / 2 + 8;
  yield { x: beside, y: 0 };
  yield { x: -beside, y: 0 };
  for (let away = 50; away < FURTHEST_PX; away += 12) {
    for (let turn = 0; turn < 16; turn++) {
      const angle = (turn * Math.PI) / 8;
      yield { x: Math.sin(angle) * (away + width / 4), y: -Math.cos(angle) * away };
    }
  }
}
