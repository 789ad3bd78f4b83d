import { type Box, touches } from './box';

/** What is taken already: a hash of the plane, so that hundreds of names cost no more each. */
export class Taken {
  private readonly cells = new Map<number, Box[]>();

  isFree(boxes: Box[]): boolean {
    return !boxes.some((box) =>
      cellsOf(box).some((cell) => this.cells.get(cell)?.some((other) => touches(other, box))),
    );
  }

  take(boxes: Box[]): void {
    for (const box of boxes) {
      for (const cell of cellsOf(box)) {
        const taken = this.cells.get(cell);
        if (taken) taken.push(box);
        else this.cells.set(cell, [box]);
      }
    }
  }
}

function cellsOf({ x0, y0, x1, y1 }: Box): number[] {
  const cells: number[] = [];
  for (let x = x0 >> 7; x <= x1 >> 7; x++) {
    for (let y = y0 >> 7; y <= y1 >> 7; y++) cells.push(x * 2 ** 22 + y);
  }
  return cells;
}
