import { type Box, boxOf, isWithin, tileBox, touches } from './box';

/** Lines hold x and y in turn, on the mercator square. */
export interface OutlineData {
  land: Float32Array[];
  borders: Float32Array[];
  countries: Country[];
}

/** Where a country's name stands, and how wide the country is there. */
export interface Country {
  name: string;
  x: number;
  y: number;
  width: number;
  area: number;
}

export interface Piece {
  xy: ArrayLike<number>;
  box: Box;
}

const PIECE = 64;
/** Further in, what was cut for the tile around is small enough to draw. */
const DEEPEST_CUT = 12;

/** Coasts and borders, cut for tiles. */
export class Outlines {
  readonly countries: Country[];
  private readonly borders: Piece[];
  private readonly cut = new Map<string, Piece[]>();

  constructor(data: OutlineData) {
    this.countries = data.countries;
    this.borders = data.borders.flatMap(inPieces);
    this.cut.set(
      '0/0/0',
      data.land.map((xy) => ({ xy, box: boxOf(xy) })),
    );
  }

  bordersIn(box: Box): Piece[] {
    return this.borders.filter((piece) => touches(piece.box, box));
  }

  /** Land within a tile: its parent's land, cut to the tile and a little around it. */
  landIn(z: number, x: number, y: number): Piece[] {
    if (z > DEEPEST_CUT) {
      const wider = z - DEEPEST_CUT;
      return this.landIn(DEEPEST_CUT, x >> wider, y >> wider);
    }
    const key = `${z}/${x}/${y}`;
    let land = this.cut.get(key);
    if (!land) {
      const box = tileBox(z, x, y, 0.1);
      land = this.landIn(z - 1, x >> 1, y >> 1).flatMap((ring) => {
        if (!touches(ring.box, box)) return [];
        const xy = isWithin(ring.box, box) ? ring.xy : clip(ring.xy, box);
        return xy.length ? [{ xy, box: boxOf(xy) }] : [];
      });
      this.cut.set(key, land);
    }
    return land;
  }

  /** No coast and no border runs through the tile. */
  isPlain(z: number, x: number, y: number): boolean {
    const box = tileBox(z, x, y);
    // What was cut runs outside the tile itself.
    const coast = this.landIn(z, x, y).some(({ xy }) => {
      for (let i = 0; i < xy.length; i += 2) {
        if (xy[i] > box.x0 && xy[i] < box.x1 && xy[i + 1] > box.y0 && xy[i + 1] < box.y1) {
          return true;
        }
      }
      return false;
    });
    return !coast && this.bordersIn(box).length === 0;
  }
}

/** Short pieces, so that a tile strokes only what is near it. */
function inPieces(xy: Float32Array): Piece[] {
  const pieces: Piece[] = [];
  for (let i = 0; i + 2 < xy.length; i += 2 * PIECE) {
    const part = xy.subarray(i, i + 2 * PIECE + 2);
    pieces.push({ xy: part, box: boxOf(part) });
  }
  return pieces;
}

/** A ring cut to a box, side by side. Parts of it may run along the box's edge, out of sight. */
export function clip(ring: ArrayLike<number>, box: Box): ArrayLike<number> {
  let xy = ring;
  const sides: [axis: 0 | 1, limit: number, sign: 1 | -1][] = [
    [0, box.x0, 1],
    [0, box.x1, -1],
    [1, box.y0, 1],
    [1, box.y1, -1],
  ];
  for (const [axis, limit, sign] of sides) {
    const kept: number[] = [];
    const last = xy.length - 2;
    let [px, py] = [xy[last], xy[last + 1]];
    let before = ((axis ? py : px) - limit) * sign;
    for (let i = 0; i < xy.length; i += 2) {
      const x = xy[i];
      const y = xy[i + 1];
      const now = ((axis ? y : x) - limit) * sign;
      if (before >= 0 !== now >= 0) {
        const t = before / (before - now);
        kept.push(px + t * (x - px), py + t * (y - py));
      }
      if (now >= 0) kept.push(x, y);
      [px, py, before] = [x, y, now];
    }
    if (kept.length < 6) return [];
    xy = kept;
  }
  return xy;
}
