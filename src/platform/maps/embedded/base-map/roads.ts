import { latitudeOf, longitudeOf } from '../mercator';
import { read } from './reader';
import { type Box, boxOf, tileBox, touches } from './box';

/** A road, a river, an area or the place of a name, on the mercator square. */
export interface Thing {
  shape: 'line' | 'area' | 'point';
  kind: string;
  name: string;
  /** x and y in turn. */
  xy: ArrayLike<number>;
  box: Box;
}

/** What the map shows of a square of the ground. */
export interface Ground {
  lines: Thing[];
  areas: Thing[];
  points: Thing[];
}

/** From these zooms on the ground is asked for anew, in more detail. */
const LEVELS = [6, 9, 11, 13, 15];
/** A square of the ground is this many zooms wider than the tiles drawn from it. */
const WIDER = 2;
const KEPT_SQUARES = 400;
const GATHER_MS = 20;
const FIRST_RETRY_MS = 5_000;
const LAST_RETRY_MS = 80_000;

type Square = { level: number; x: number; y: number; key: string };

/** Roads and names of the web service, asked for by the square and kept. */
export class Roads {
  private readonly squares = new Map<string, Ground | 'asked'>();
  private wanted = new Map<string, Square>();
  private timer: ReturnType<typeof setTimeout> | undefined;
  private retryMs = FIRST_RETRY_MS;
  private failing = false;
  private readonly listeners = new Set<() => void>();
  /** What the service says of the origin of its roads. */
  attribution = '';

  constructor(private readonly base: string) {}

  /** `arrived` is called at news, until the returned function ends that. */
  follow(arrived: () => void): () => void {
    this.listeners.add(arrived);
    // Left over from a time without listeners.
    if (this.wanted.size) this.timer ??= setTimeout(() => this.ask(), GATHER_MS);
    return () => this.listeners.delete(arrived);
  }

  /** Undefined until the service has answered, or when it has nothing for such a zoom. */
  groundOf(z: number, x: number, y: number): Ground | undefined {
    const square = squareOf(z, x, y);
    if (!square) return undefined;
    const known = this.squares.get(square.key);
    if (!known) {
      this.wanted.set(square.key, square);
      this.squares.set(square.key, 'asked');
      if (!this.failing) this.timer ??= setTimeout(() => this.ask(), GATHER_MS);
    }
    return known === 'asked' ? undefined : known;
  }

  /** All that is known for a zoom. */
  groundsFor(z: number): Ground[] {
    const level = `${levelOf(z)}/`;
    return [...this.squares].flatMap(([key, ground]) =>
      ground !== 'asked' && key.startsWith(level) ? [ground] : [],
    );
  }

  /** Whether the tile's ground may arrive any moment. */
  isComing(z: number, x: number, y: number): boolean {
    const square = squareOf(z, x, y);
    return !this.failing && !!square && this.squares.get(square.key) === 'asked';
  }

  /** One request for each level, around all squares wanted of it. */
  private ask(): void {
    this.timer = undefined;
    // With no map on the page there is nobody to ask for.
    if (!this.listeners.size) return;
    const wanted = [...this.wanted.values()];
    this.wanted = new Map();
    for (const level of new Set(wanted.map((square) => square.level))) {
      void this.fetch(
        level,
        wanted.filter((square) => square.level === level),
      );
    }
  }

  private async fetch(level: number, squares: Square[]): Promise<void> {
    try {
      const corners = boxOf(
        squares.flatMap(({ x, y }) => {
          const { x0, y0, x1, y1 } = tileBox(level - WIDER, x, y);
          return [x0, y0, x1, y1];
        }),
      );
      const bbox = [
        longitudeOf(corners.x0),
        latitudeOf(corners.y1),
        longitudeOf(corners.x1),
        latitudeOf(corners.y0),
      ].map((degrees) => degrees.toFixed(5));
      // Asked with the last zoom that is drawn from the answer.
      const zoom = (LEVELS[LEVELS.indexOf(level) + 1] ?? 21) - 1;
      const roads = await read('roads', `${this.base}roads?bbox=${bbox}&zoom=${zoom}`);
      const things = roads.things.map(({ from, to, ...thing }) => ({
        ...thing,
        xy: roads.xy.subarray(from, to),
      }));
      for (const { key, x, y } of squares) {
        this.squares.set(key, groundIn(things, tileBox(level - WIDER, x, y, 0.02)));
      }
      this.forgetOldest();
      this.failing = false;
      this.retryMs = FIRST_RETRY_MS;
      this.attribution = roads.attribution;
      this.tell();
    } catch {
      this.retryLater(squares);
    }
  }

  /** Until the service answers, the map shows outlines alone. */
  private retryLater(squares: Square[]): void {
    for (const square of squares) this.wanted.set(square.key, square);
    if (!this.failing) this.tell();
    this.failing = true;
    this.timer ??= setTimeout(() => this.ask(), this.retryMs);
    this.retryMs = Math.min(2 * this.retryMs, LAST_RETRY_MS);
  }

  private tell(): void {
    for (const arrived of this.listeners) arrived();
  }

  private forgetOldest(): void {
    for (const [key, ground] of this.squares) {
      if (this.squares.size <= KEPT_SQUARES) break;
      if (ground !== 'asked') this.squares.delete(key);
    }
  }
}

const levelOf = (z: number) => LEVELS.filter((from) => from <= z).pop();

function squareOf(z: number, x: number, y: number): Square | undefined {
  const level = levelOf(z);
  if (level === undefined) return undefined;
  const wider = z - level + WIDER;
  const [sx, sy] = [x >> wider, y >> wider];
  return { level, x: sx, y: sy, key: `${level}/${sx}/${sy}` };
}

function groundIn(things: Thing[], box: Box): Ground {
  const near = things.filter((thing) => touches(thing.box, box));
  const shaped = (shape: Thing['shape']) => near.filter((thing) => thing.shape === shape);
  return { lines: shaped('line'), areas: shaped('area'), points: shaped('point') };
}
