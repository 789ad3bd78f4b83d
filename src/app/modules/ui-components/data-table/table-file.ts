/** A table as texts, on its way to paper or into a file. */
export interface TableText {
  name: string;
  headers: string[];
  rows: string[][];
}

/** What a spreadsheet takes for a formula. A negative number is none, nor are the dashes of "----". */
const FORMULA = /^(?!-?\d+([.,]\d+)?$|-+$)[=+\-@\t\r]/;
/** Excel would shorten longer ones, such as an IMEI, and drop the zeros before a card's number. */
const NUMBER = /^-?(0|[1-9]\d{0,9})(\.\d+)?$/;
const ROWS_AT_A_TIME = 500;

export async function saveCsv({ name, headers, rows }: TableText): Promise<void> {
  const { unparse } = (await import('papaparse')).default;
  const csv = unparse([headers, ...rows], { escapeFormulae: FORMULA });
  // Excel reads a file without this mark in its local 8-bit code.
  const file = new Blob(['\uFEFF', csv], { type: 'text/csv;charset=utf-8' });
  const link = document.createElement('a');
  link.href = URL.createObjectURL(file);
  link.download = `${name}.csv`;
  link.click();
  setTimeout(() => URL.revokeObjectURL(link.href), 10_000);
}

export async function saveExcel({ name, headers, rows }: TableText): Promise<void> {
  const { default: writeXlsxFile } = await import('write-excel-file/browser');
  const cell = (text: string) => {
    if (!NUMBER.test(text)) return { type: String, value: text };
    // "24.90" keeps its last zero.
    const decimals = text.split('.')[1] ?? '';
    const format = decimals && `0.${'0'.repeat(decimals.length)}`;
    return { type: Number, value: Number(text), ...(format && { format }) };
  };
  const head = headers.map((value) => ({ type: String, value, fontWeight: 'bold' as const }));
  await writeXlsxFile([head, ...rows.map((row) => row.map(cell))]).toFile(`${name}.xlsx`);
}

/** Prints the table from a page of its own. Cells are set as text, whatever they hold. */
export async function printTable({ name, headers, rows }: TableText): Promise<void> {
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
  table.createTHead().append(line('th', headers));
  const body = table.createTBody();
  for (let start = 0; start < rows.length; start += ROWS_AT_A_TIME) {
    const lot = rows.slice(start, start + ROWS_AT_A_TIME);
    body.append(...lot.map((row) => line('td', row)));
    // Lets the page breathe between two lots.
    await new Promise((resolve) => setTimeout(resolve));
  }
  // Laid out once: on the page, every lot would lay out all rows again.
  page.body.append(Object.assign(page.createElement('h2'), { textContent: name }), table);
  window.addEventListener('afterprint', () => frame.remove());
  window.print();
}
