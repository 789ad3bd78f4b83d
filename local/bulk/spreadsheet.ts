/*
 * Translates between Excel files and rows of text, guided by a list of columns that the caller
 * supplies. The same list writes the template, reads the filled file and writes the refused rows,
 * so a corrected error sheet can be uploaded as it is: its extra "Reason" column matches no known
 * header and is ignored. Every value is handled as text, which keeps long numbers intact.
 */
import { readSheet } from 'read-excel-file/node';
import writeXlsxFile, { type Row } from 'write-excel-file/node';
import { refuse } from '../core/answers';

export interface SheetColumn {
  key: string;
  header: string;
  /** What belongs into it; the template's second sheet tells. */
  hint: string;
  /**
   * The column may be absent from the file. An empty cell is never refused here, that is left to
   * the callers.
   */
  isOptional?: boolean;
}

export type SheetRow = Record<string, string>;

export const EXCEL = 'application/vnd.openxmlformats-officedocument.spreadsheetml.sheet';

/** Empty cells that keep every digit of a long number. */
const TEXT_ROWS = 500;

export function template(columns: SheetColumn[]): Promise<Buffer> {
  // '@' is Excel's text format. As a number, an 18-digit IMEI would lose its digits after the
  // 15th.
  const empty = columns.map(() => ({ type: String, value: '', format: '@' }));
  const help = columns.map(({ header, hint, isOptional }) => [
    cell(header),
    cell(isOptional ? `${hint}. May stay empty.` : hint),
  ]);
  return writeXlsxFile([
    {
      sheet: 'Upload',
      data: [columns.map(title), ...Array<Row>(TEXT_ROWS).fill(empty)],
      columns: columns.map(() => ({ width: 20 })),
    },
    { sheet: 'Help', data: help, columns: [{ width: 22 }, { width: 90 }] },
  ]).toBuffer();
}

/** The refused rows, to be corrected and uploaded again. */
export function refusedRows(
  columns: SheetColumn[],
  rows: { row: SheetRow; reason: string }[],
): Promise<Buffer> {
  return writeXlsxFile(
    [
      [...columns.map(title), title({ header: 'Reason' })],
      ...rows.map(({ row, reason }) => [
        ...columns.map(({ key }) => cell(row[key]!)),
        cell(reason),
      ]),
    ],
    { columns: [...columns.map(() => ({ width: 20 })), { width: 60 }] },
  ).toBuffer();
}

/** The filled rows of an uploaded file, which comes as a data URL. */
export async function rowsOf(columns: SheetColumn[], dataUrl: string): Promise<SheetRow[]> {
  // Without a comma `indexOf` gives -1, so the slice starts at 0 and bare base64 is read too. An
  // empty sheet has no headers and fails the column check below.
  const [headers = [], ...rows] = await readSheet(
    Buffer.from(dataUrl.slice(dataUrl.indexOf(',') + 1), 'base64'),
  ).catch(() => refuse('This file is no Excel file (.xlsx), or it is damaged'));
  const places = columns.map(({ header }) =>
    headers.findIndex((name) => sameText(`${name ?? ''}`, header)),
  );
  const missing = columns.filter(({ isOptional }, index) => places[index] === -1 && !isOptional);
  if (missing.length) {
    const names = missing.map(({ header }) => `"${header}"`).join(', ');
    refuse(`The file has no column ${names}. Please fill in the template.`);
  }
  // An absent optional column has place -1, and `row[-1]` is undefined, which becomes ''. So each
  // row has every key. Rows without any text, such as unused ones of the template, are dropped.
  const filled = rows
    .map((row) =>
      Object.fromEntries(columns.map(({ key }, index) => [key, textOf(row[places[index]!])])),
    )
    .filter((row) => Object.values(row).some(Boolean));
  return filled.length ? filled : refuse('The file has no filled rows');
}

export const sameText = (a: string, b: string) => a.trim().toLowerCase() === b.trim().toLowerCase();

/**
 * Dates are cut to their UTC day, such as "2024-05-01". Empty cells become '', numbers their
 * digits.
 */
function textOf(value: unknown): string {
  return value instanceof Date ? value.toISOString().slice(0, 10) : `${value ?? ''}`.trim();
}

const cell = (value: string) => ({ type: String, value, format: '@' });
const title = ({ header }: { header: string }) => ({
  type: String,
  value: header,
  fontWeight: 'bold' as const,
});
