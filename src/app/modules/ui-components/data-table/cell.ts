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

/** Whether a text may be one by which somebody is called or found: "+91-9810012345", "VP 07 AA 2335". */
export const isNumber = (text: string) => text.length < 20 && /\d{3}/.test(text);
