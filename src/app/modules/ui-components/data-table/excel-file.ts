import writeXlsxFile, { type Cell } from 'write-excel-file/browser';

import { type Figure, textOf } from './column';
import type { TableFile } from './table-file';

const WIDEST = 60;

/** A workbook of one sheet, with columns as wide as their texts. */
export function excelFile({ heading, columns, rows }: TableFile): Promise<Blob> {
  const hasGroups = columns.some(({ group }) => group);
  const sheet = [
    ...(heading ? [spread(columns.map(() => heading))] : []),
    ...(hasGroups ? [spread(columns.map(({ group }) => group ?? ''))] : []),
    columns.map(({ header }) => title(header)),
    ...rows.map((row) => row.map(cellFor)),
  ];
  const widths = columns.map(({ header }, index) => {
    const longest = rows.reduce(
      (length, row) => Math.max(length, textOf(row[index]).length),
      header.length,
    );
    return { width: Math.min(longest, WIDEST) + 2 };
  });
  return writeXlsxFile(sheet, { columns: widths }).toBlob();
}

function cellFor(cell: string | Figure): Cell {
  if (typeof cell === 'string') return cell ? { type: String, value: cell } : null;
  // Excel writes it as the screen does.
  const decimals = cell.text.split('.')[1]?.replace(/\d/g, '0');
  const digits = (cell.text.includes(',') ? '#,##0' : '0') + (decimals ? `.${decimals}` : '');
  return { type: Number, value: cell.value, format: digits + (cell.unit && `"${cell.unit}"`) };
}

function title(value: string): Cell {
  return { type: String, value, fontWeight: 'bold' };
}

/** One cell over each run of equal texts. */
function spread(texts: string[]): Cell[] {
  return texts.map((text, index) => {
    if (!text || text === texts[index - 1]) return null;
    const end = texts.findIndex((other, at) => at > index && other !== text);
    return { ...(title(text) as object), columnSpan: (end < 0 ? texts.length : end) - index };
  });
}
