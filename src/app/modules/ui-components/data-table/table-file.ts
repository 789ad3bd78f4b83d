import { copyText } from '../../../utils';
import { type Figure, textOf } from './column';

/** A table on its way to paper, into a file or to the clipboard. */
export interface TableFile {
  /** Of the file, and above the print. */
  name: string;
  /** A line above the headers of CSV and Excel, which also names the file. */
  heading?: string;
  columns: { header: string; group?: string }[];
  rows: (string | Figure)[][];
}

/** What a spreadsheet takes for a formula. A negative number is none, nor are the dashes of "----". */
const FORMULA = /^(?!-?\d+([.,]\d+)?$|-+$)[=+\-@\t\r]/;
const ROWS_AT_A_TIME = 500;

export async function saveCsv(table: TableFile): Promise<void> {
  const { unparse } = (await import('papaparse')).default;
  const lines = [table.columns.map(({ header }) => header), ...table.rows.map(plain)];
  const csv = unparse(table.heading ? [[table.heading], ...lines] : lines, {
    escapeFormulae: FORMULA,
    // What stands in quotes is a text, however much it looks like a number.
    quotes: (value) => typeof value === 'string' && value !== '',
  });
  // Excel reads a file without this mark in its local 8-bit code.
  save(new Blob(['\uFEFF', csv], { type: 'text/csv;charset=utf-8' }), fileName(table, 'csv'));
}

export async function saveExcel(table: TableFile): Promise<void> {
  const { excelFile } = await import('./excel-file');
  save(await excelFile(table), fileName(table, 'xlsx'));
}

/** For a spreadsheet as a table that keeps its texts as such, for all else as lines. */
export async function copyTable({ columns, rows }: TableFile): Promise<void> {
  const lines = [columns.map(({ header }) => header), ...rows.map(plain)].map((line) =>
    line.map((cell) => (typeof cell === 'string' && FORMULA.test(cell) ? `'${cell}` : cell)),
  );
  const text = lines.map((line) => line.map((cell) => `${cell}`.replace(/\s+/g, ' ')).join('\t'));
  const html = lines.map((line) => `<tr>${line.map(htmlCell).join('')}</tr>`);
  copyText(text.join('\n'), `<table>${html.join('')}</table>`);
}

/** Prints the table from a page of its own. Cells are set as text, whatever they hold. */
export async function printTable({ name, columns, rows }: TableFile): Promise<void> {
  const frame = document.createElement('iframe');
  frame.title = 'Print view';
  frame.style.cssText = 'position:fixed;left:-200vw;width:60rem;height:1px;border:0';
  document.body.append(frame);
  const { contentDocument: page, contentWindow: window } = frame;
  if (!page || !window) return;

  const style = page.createElement('style');
  style.textContent = `
    body { font: 10pt 'Public Sans Variable', system-ui, sans-serif; }
    table { border-collapse: collapse; width: 100%; }
    th, td { padding: 3pt 5pt; border-bottom: .5pt solid #aaa; text-align: left; }
    tr { break-inside: avoid; }`;
  page.head.append(style);
  page.title = name;

  const line = (cellTag: string, texts: string[]) => {
    const row = page.createElement('tr');
    row.append(
      ...texts.map((textContent) => Object.assign(page.createElement(cellTag), { textContent })),
    );
    return row;
  };
  const table = page.createElement('table');
  table.createTHead().append(
    line(
      'th',
      columns.map(({ header }) => header),
    ),
  );
  const body = table.createTBody();
  for (let start = 0; start < rows.length; start += ROWS_AT_A_TIME) {
    const lot = rows.slice(start, start + ROWS_AT_A_TIME);
    body.append(...lot.map((row) => line('td', row.map(textOf))));
    // Lets the page breathe between two lots.
    await new Promise((resolve) => setTimeout(resolve));
  }
  // Laid out once: on the page, every lot would lay out all rows again.
  page.body.append(Object.assign(page.createElement('h2'), { textContent: name }), table);
  window.addEventListener('afterprint', () => frame.remove());
  window.print();
}

/** Figures without the commas and units of the screen, with as many decimals. */
function plain(row: (string | Figure)[]): (string | number)[] {
  return row.map((cell) =>
    typeof cell === 'string' ? cell : Number(cell.text.replaceAll(',', '')),
  );
}

function htmlCell(cell: string | number): string {
  if (typeof cell === 'number') return `<td>${cell}</td>`;
  const text = cell.replace(/[&<]/g, (sign) => `&#${sign.charCodeAt(0)};`);
  return `<td style="mso-number-format:'\\@'">${text}</td>`;
}

/** Without the signs that no system takes in a file's name. */
function fileName({ heading, name }: TableFile, ending: string): string {
  return `${(heading ?? name).replace(/[\\/:*?"<>|]/g, '')}.${ending}`;
}

function save(file: Blob, name: string): void {
  const link = document.createElement('a');
  link.href = URL.createObjectURL(file);
  link.download = name;
  link.click();
  setTimeout(() => URL.revokeObjectURL(link.href), 10_000);
}
