import { setImmediate } from 'node:timers/promises';
import { Refusal } from '../core/answers';
import type { SheetRow } from './spreadsheet';

const AT_ONCE = 25;

/** Takes rows one by one and lets other requests in between. `refused` hears why one failed. */
export async function workOff(
  rows: SheetRow[],
  take: (row: SheetRow) => void,
  done: (row: SheetRow, refusedFor?: string) => void,
): Promise<void> {
  for (const [index, row] of rows.entries()) {
    try {
      take(row);
      done(row);
    } catch (error) {
      const isRefusal = error instanceof Refusal;
      if (!isRefusal) console.error(error);
      done(row, isRefusal ? error.errorMessages.join('. ') : 'Something went wrong here');
    }
    if (index % AT_ONCE === AT_ONCE - 1) await setImmediate();
  }
}
