/*
 * Groups named lines by kind and name, then chains the pieces of each group end to end. An index
 * from end points to pieces finds the neighbours, and a mark on each piece keeps it from being
 * used twice. Whatever is no line or has no name passes through untouched, ahead of the roads.
 */
import { boxOf } from './box';
import type { Thing } from './roads';

const SHARPEST_TURN = Math.PI / 3;

interface Piece {
  thing: Thing;
  used: boolean;
}

/**
 * Roads often come in pieces from one junction to the next. Joined where they go straight on, they
 * have room for their names.
 */
export function joinPieces(things: Thing[]): Thing[] {
  const roads = new Map<string, Piece[]>();
  const rest: Thing[] = [];
  for (const thing of things) {
    if (thing.shape !== 'line' || !thing.name) {
      rest.push(thing);
      continue;
    }
    const key = `${thing.kind} ${thing.name}`;
    const pieces = roads.get(key);
    if (pieces) pieces.push({ thing, used: false });
    else roads.set(key, [{ thing, used: false }]);
  }
  return [...rest, ...[...roads.values()].flatMap(joinRoad)];
}

function joinRoad(pieces: Piece[]): Thing[] {
  // A lone piece is handed back as it is, not copied.
  if (pieces.length === 1) return [pieces[0].thing];
  const ends = new Map<string, Piece[]>();
  for (const piece of pieces) {
    const { xy } = piece.thing;
    // Each piece is listed under both its ends, as it may have been drawn either way. Ends meet
    // only if their numbers are exactly equal.
    for (const at of [0, xy.length - 2]) {
      const key = `${xy[at]} ${xy[at + 1]}`;
      ends.set(key, [...(ends.get(key) ?? []), piece]);
    }
  }
  return pieces.flatMap((piece) => {
    if (piece.used) return [];
    piece.used = true;
    let xy = Array.from(piece.thing.xy);
    // Forwards from its end, then the same from its start.
    for (let side = 0; side < 2; side++) {
      for (let next = goOn(xy, ends); next; next = goOn(xy, ends)) {
        next.piece.used = true;
        // The first point is left out: it is the end already there.
        xy.push(...next.xy.slice(2));
      }
      // Turned round after each side, so the second pass extends the old start and the line ends
      // up in its first direction.
      xy = reversed(xy);
    }
    return [{ ...piece.thing, xy: Float64Array.from(xy), box: boxOf(xy) }];
  });
}

/** The piece that goes on most nearly straight, in its direction from there. */
function goOn(
  xy: number[],
  ends: Map<string, Piece[]>,
): { piece: Piece; xy: number[] } | undefined {
  // The last two points give the course, so a line needs at least two.
  const [px, py, x, y] = xy.slice(-4);
  const course = Math.atan2(y - py, x - px);
  let best: { piece: Piece; xy: number[] } | undefined;
  let least = SHARPEST_TURN;
  for (const piece of ends.get(`${x} ${y}`) ?? []) {
    if (piece.used) continue;
    const given = Array.from(piece.thing.xy);
    const next = given[0] === x && given[1] === y ? given : reversed(given);
    const turn = Math.atan2(next[3] - y, next[2] - x) - course;
    // Brings the difference into half a turn either way: 350 degrees count as a bend of 10.
    const bend = Math.abs(Math.atan2(Math.sin(turn), Math.cos(turn)));
    if (bend < least) [best, least] = [{ piece, xy: next }, bend];
  }
  return best;
}

function reversed(xy: number[]): number[] {
  const back: number[] = [];
  for (let i = xy.length - 2; i >= 0; i -= 2) back.push(xy[i], xy[i + 1]);
  return back;
}
