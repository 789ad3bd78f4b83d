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

/** Whether a text may hold a number to call or to find by: "+91-9810012345", "Tracker VP 07 AA 2335". */
export const isNumber = (text: string) => text.length < 23 && /\d{3}/.test(text);
