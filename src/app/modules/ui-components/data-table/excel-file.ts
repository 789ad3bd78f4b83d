import writeXlsxFile, { type Cell as SheetCell } from 'write-excel-file/browser';

import { type Cell, textOf } from './cell';
import type { HeaderGroup, TableHead } from './table-file';

const WIDEST = 60;

/** A workbook of one sheet, with columns as wide as their texts. */
export async function excelFile(
  { heading, headers, groups }: TableHead,
  rows: Cell[][],
): Promise<Blob> {
  const sheet = [
    ...(heading ? [spread([{ name: heading, span: headers.length }])] : []),
    ...(groups.length ? [spread(groups)] : []),
    headers.map((header) => title(header)),
    ...rows.map((row) => row.map(cellFor)),
  ];
  const columns = headers.map((header, index) => {
    const longest = rows.reduce(
      (length, row) => Math.max(length, textOf(row[index]).length),
      header.length,
    );
    return { width: Math.min(longest, WIDEST) + 2 };
  });
  return writeXlsxFile(sheet, { columns }).toBlob();
}

function cellFor(cell: Cell): SheetCell {
  // Marked as text, so that it stays one when somebody edits the cell.
  if (typeof cell === 'string' || Number.isNaN(cell.value)) {
    const value = textOf(cell);
    return value ? { type: String, value, format: '@' } : null;
  }
  // Excel writes it as the screen does.
  const decimals = cell.text.split('.')[1]?.replace(/\d/g, '0');
  const digits = (cell.text.includes(',') ? '#,##0' : '0') + (decimals ? `.${decimals}` : '');
  return { type: Number, value: cell.value, format: digits + (cell.unit && `"${cell.unit}"`) };
}

function title(value: string, columnSpan = 1): SheetCell {
  return { type: String, value, fontWeight: 'bold', columnSpan };
}

/** A cell over several columns is followed by empty ones. */
function spread(groups: HeaderGroup[]): SheetCell[] {
  return groups.flatMap(({ name, span }) => [
    name ? title(name, span) : null,
    ...Array<null>(span - 1).fill(null),
  ]);
}
