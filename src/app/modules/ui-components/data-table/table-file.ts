import { workerError } from '../../../../platform/missing-code';
import { copyText } from '../../../utils';
import type { Cell } from './cell';

/** What stands over the rows of a table in a file. */
export interface TableHead {
  /** Of the file, and above the print. */
  name: string;
  /** A line above the headers of CSV and Excel, which also names the file. */
  heading?: string;
  headers: string[];
  /** Headings over neighbouring columns; none, or one for every column. */
  groups: HeaderGroup[];
}

export interface HeaderGroup {
  name?: string;
  /** How many columns stand under it. */
  span: number;
}

/** A table on its way to paper, into a file or to the clipboard. */
export interface TableFile extends TableHead {
  /** Says that rows or addresses are missing, if so: name and heading hold it, a copy has neither. */
  part?: string;
  /** Made lot by lot, so that the page can breathe between them. */
  lots: Iterable<Cell[][]>;
  /** A long one may be ready when its user has signed out: then it goes nowhere. */
  isWanted(): boolean;
}

/**
 * Where a spreadsheet would begin a formula, also if it cuts at semicolons. A negative number is
 * none, nor are the dashes of "----".
 */
const FORMULA = /(?<=^|;)[\s"]*(?=[=+\-@])(?!-?\d+([.,]\d+)?$|-+$)/g;
/** Some programs begin a new row or cell at them, whatever stands in quotes. */
const CONTROLS = /[\p{Cc}\u2028\u2029]+/gu;

export async function saveCsv(table: TableFile): Promise<void> {
  const { unparse } = (await import('papaparse')).default;
  const write = (lines: (string | number)[][]) =>
    unparse(lines.map(harmless), {
      // What stands in quotes is a text, however much it looks like a number.
      quotes: (value) => typeof value === 'string' && value !== '',
    });
  const parts = [write([...(table.heading ? [[table.heading]] : []), table.headers])];
  for (const lot of table.lots) {
    parts.push('\r\n', write(lot.map(plain)));
    await pause();
  }
  if (!table.isWanted()) return;
  // Excel reads a file without this mark in its local 8-bit code.
  parts.unshift('\uFEFF');
  save(new Blob(parts, { type: 'text/csv;charset=utf-8' }), fileName(table, 'csv'));
}

export async function saveExcel(table: TableFile): Promise<void> {
  const { lots, isWanted, ...head } = table;
  const worker = new Worker(new URL('./excel.worker', import.meta.url), { type: 'module' });
  try {
    const file = new Promise<Blob | Error | null>((resolve) => {
      worker.onmessage = ({ data }) => resolve(data);
      worker.onerror = (event) => resolve(workerError(event));
    });
    for (const lot of lots) {
      worker.postMessage(lot);
      await pause();
    }
    worker.postMessage(head);
    const made = await file;
    if (!isWanted()) return;
    if (!(made instanceof Blob)) throw made ?? { detail: 'The Excel file could not be made.' };
    save(made, fileName(table, 'xlsx'));
  } finally {
    worker.terminate();
  }
}

/**
 * For a spreadsheet as a table that keeps its texts as such, for all else as lines. Browsers want it
 * done at once after the click.
 */
export async function copyTable({ part, headers, lots }: TableFile): Promise<void> {
  const rows = [...lots].flat().map(plain);
  const lines = [...(part ? [[part]] : []), headers, ...rows].map(harmless);
  const text = lines.map((line) => line.join('\t'));
  const html = lines.map((line) => `<tr>${line.map(htmlCell).join('')}</tr>`);
  copyText(text.join('\n'), `<table>${html.join('')}</table>`);
}

function harmless(line: (string | number)[]): (string | number)[] {
  return line.map((cell) =>
    typeof cell === 'string' ? cell.replace(CONTROLS, ' ').replace(FORMULA, "$&'") : cell,
  );
}

/** Figures without the commas and units of the screen, with as many decimals. */
function plain(row: Cell[]): (string | number)[] {
  return row.map((cell) => {
    if (typeof cell === 'string') return cell;
    return Number.isNaN(cell.value) ? cell.text : Number(cell.text.replaceAll(',', ''));
  });
}

function htmlCell(cell: string | number): string {
  if (typeof cell === 'number') return `<td>${cell}</td>`;
  const text = cell.replace(/[&<]/g, (sign) => `&#${sign.charCodeAt(0)};`);
  return `<td style="mso-number-format:'\\@'">${text}</td>`;
}

/** Without the signs that no system takes in a file's name. Of a time of day the figures stay apart. */
function fileName({ heading, name }: TableFile, ending: string): string {
  const text = (heading ?? name).replaceAll(':', '.');
  return `${text.replace(/[\\/*?"<>|]/g, '')}.${ending}`;
}

/** Lets the page breathe. */
export function pause(): Promise<void> {
  return new Promise((resolve) => setTimeout(resolve));
}

function save(file: Blob, name: string): void {
  const link = document.createElement('a');
  link.href = URL.createObjectURL(file);
  link.download = name;
  link.click();
  setTimeout(() => URL.revokeObjectURL(link.href), 10_000);
}
