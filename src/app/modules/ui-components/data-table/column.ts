/** A column of a data table. */
export interface Column<Row> {
  header: string;
  /**
   * The cell as plain text: in the table, on a phone's card, in print, CSV and Excel. A column
   * without it holds buttons, which `vkCell` draws; print and files leave its cells empty.
   */
  text?: (row: Row, index: number) => string | number | null | undefined;
  /** Figures stand at the end of their cell. */
  align?: 'end';
}

export function cellText<Row>({ text }: Column<Row>, row: Row, index: number): string {
  return String(text?.(row, index) ?? '');
}
