/** A figure with what the screen makes of it. */
export interface Figure {
  /** NaN: there is none, and `text` says so. */
  value: number;
  text: string;
  unit: string;
}

/** What stands in a cell. A text stays one, also where it looks like a number. */
export type Cell = string | Figure;

export function textOf(cell: Cell): string {
  return typeof cell === 'string' ? cell : cell.text + cell.unit;
}
