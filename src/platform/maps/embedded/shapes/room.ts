import type { Px } from '../../types';

/** Keeps things from lying on each other. In squares, since there may be thousands of them. */
export class Room {
  private readonly squares = new Map<number, Px[]>();

  /** `side`: of the squares. Nothing can be asked to lie further apart. */
  constructor(private readonly side: number) {}

  take(px: Px): void {
    const square = this.squareOf(px.x, px.y);
    const others = this.squares.get(square);
    if (others) others.push(px);
    else this.squares.set(square, [px]);
  }

  isFree({ x, y }: Px, apart: number): boolean {
    const isNear = (px: Px) => Math.abs(px.x - x) < apart && Math.abs(px.y - y) < apart;
    for (const left of [x - this.side, x, x + this.side]) {
      for (const top of [y - this.side, y, y + this.side]) {
        if (this.squares.get(this.squareOf(left, top))?.some(isNear)) return false;
      }
    }
    return true;
  }

  private squareOf(x: number, y: number): number {
    return Math.floor(x / this.side) * 100_000 + Math.floor(y / this.side);
  }
}
