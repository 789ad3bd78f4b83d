import { type Cell, isNumber, textOf } from './cell';
import { type TableFile, pause } from './table-file';

// In letters. A landscape page of A4 has room for as many of 10 points.
const PAGE_WIDTH = 140;
const PORTRAIT_WIDTH = 95;
const WIDEST = 28;

/**
 * Prints the table from a page of its own, with all its columns: many make small letters. Cells are
 * set as text, whatever they hold.
 */
export async function printTable({
  name,
  headers,
  groups,
  lots,
  isWanted,
}: TableFile): Promise<void> {
  const frame = document.createElement('iframe');
  frame.title = 'Print view';
  frame.style.cssText = 'position:fixed;left:-200vw;width:60rem;height:1px;border:0';
  document.body.append(frame);
  const { contentDocument: page, contentWindow: window } = frame;
  if (!page || !window) return;

  const line = (cells: HTMLTableCellElement[]) => {
    const row = page.createElement('tr');
    row.append(...cells);
    return row;
  };
  const box = (tag: 'td' | 'th', text: string, more: Partial<HTMLTableCellElement> = {}) =>
    Object.assign(page.createElement(tag), { textContent: text, ...more });
  const boxOf = (cell: Cell) => {
    const text = textOf(cell);
    const align = typeof cell === 'string' ? '' : 'right';
    return box('td', text, { align, className: isNumber(text) ? 'number' : '' });
  };

  const table = page.createElement('table');
  const columns = headers.map(() => page.createElement('col'));
  const head = table.createTHead();
  if (groups.length) {
    head.append(line(groups.map((group) => box('th', group.name ?? '', { colSpan: group.span }))));
  }
  const headings = headers.map((header) => box('th', header));
  head.append(line(headings));
  const body = table.createTBody();
  // Bold letters are wider, and so are digits.
  const widths = headers.map((header) =>
    Math.max(...header.split(' ').map((word) => 1.2 * word.length)),
  );
  const widthOf = (text: string) => (isNumber(text) ? 1.2 : 1) * text.length;
  for (const lot of lots) {
    body.append(...lot.map((row) => line(row.map(boxOf))));
    for (const row of lot) {
      row.forEach((cell, i) => (widths[i] = Math.max(widths[i], widthOf(textOf(cell)))));
    }
    await pause();
  }
  if (!isWanted()) return frame.remove();

  // They stand over their figures.
  headings.forEach((heading, i) => (heading.align = body.rows[0]?.cells[i].align ?? ''));

  const shares = widths.map((width) => Math.min(width, WIDEST) + 3);
  const width = shares.reduce((sum, share) => sum + share, 0);
  columns.forEach((column, i) => (column.style.width = `${(100 * shares[i]) / width}%`));
  table.prepend(...columns);
  const style = page.createElement('style');
  style.textContent = `
    @page { margin: 10mm; ${width > PORTRAIT_WIDTH ? 'size: landscape;' : ''} }
    body { margin: 0; font: 10pt system-ui, sans-serif; }
    h2 { margin: 0 0 .5em; font-size: 13pt; }
    table { width: 100%; border-collapse: collapse; table-layout: fixed;
      font-size: ${Math.min(10, (10 * PAGE_WIDTH) / width)}pt; }
    th, td { padding: .3em .4em; border-bottom: .5pt solid #aaa; text-align: left;
      vertical-align: top; overflow-wrap: anywhere; }
    [align='right'] { text-align: right; }
    .number { white-space: nowrap; }
    tr { break-inside: avoid; }`;
  page.head.append(style);
  page.title = name;
  // Laid out once: on the page, every lot would lay out all rows again.
  page.body.append(Object.assign(page.createElement('h2'), { textContent: name }), table);
  window.addEventListener('afterprint', () => frame.remove());
  window.print();
}
