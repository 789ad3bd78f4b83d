import type { Cell } from './cell';
import { excelFile } from './excel-file';
import type { TableHead } from './table-file';

// Many rows take a second or more, in which the page stays usable. They come in lots, the head at
// the end.
const rows: Cell[][] = [];

addEventListener('message', async ({ data }: MessageEvent<Cell[][] | TableHead>) => {
  if (Array.isArray(data)) rows.push(...data);
  // The page hears nothing of an error in here.
  else postMessage(await excelFile(data, rows).catch(() => null));
});
