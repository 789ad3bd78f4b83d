import { formatNumber } from '@angular/common';
import { isDevMode } from '@angular/core';
import type { Observable } from 'rxjs';

import type { Id } from '../../../entity';
import type { Cell } from './cell';

interface AnyColumn {
  header: string;
  /** What a card writes before the value, where that isn't the header. */
  label?: string;
  /** Neighbours of one group share a heading above their own. */
  group?: string;
  /** Pixels on screen; longer texts wrap. Without it a column is as wide as its short texts. */
  width?: number;
  align?: 'end';
  /** Colours the cells: what went well, what went wrong. */
  tone?: 'success' | 'danger';
  /** Narrow windows leave its cells empty, and cards leave its line out. */
  wideOnly?: boolean;
}

/**
 * Texts, whatever they look like: card, phone, SIM, IMEI, admission and invoice numbers keep their
 * zeros and all digits in a spreadsheet.
 */
export interface TextColumn<Row> extends AnyColumn {
  idOf?: never;
  number?: never;
  icon?: never;
  text: (row: Row, index: number) => string | number | null | undefined;
  /** Asked where `text` is empty, such as for an address. None: there is nothing to ask. */
  later?: (row: Row) => Observable<string> | null;
  /** Makes each cell a button. */
  press?: (row: Row) => void;
}

/** Figures: in a spreadsheet they add up, however the screen writes them. */
export interface NumberColumn<Row> extends AnyColumn {
  idOf?: never;
  text?: never;
  icon?: never;
  number: (row: Row, index: number) => number | string | null | undefined;
  /** As for Angular's number pipe, such as "1.2-2". Without it a figure shows as it came. */
  digits?: string;
  /** Stands behind the figure, with its blank: " km/h". */
  unit?: string;
  /** Stands in the place of a missing figure. */
  missing?: string;
}

/** A button in each row that shows only an icon. Print and files leave the cells empty. */
export interface IconColumn<Row> extends AnyColumn {
  idOf?: never;
  text?: never;
  number?: never;
  /** Class of Font Awesome. */
  icon: string;
  press: (row: Row) => void;
  /** Who can't see the row hears its name with the button's. */
  nameOf?: (row: Row) => string | null | undefined;
}

/** What `vkCell` draws. Print and files leave the cells empty. */
export interface DrawnColumn extends AnyColumn {
  text?: never;
  number?: never;
  icon?: never;
  idOf?: never;
}

/** The buttons "Edit" and "Remove". Print and files leave the cells empty. */
export interface ButtonColumn<Row> extends AnyColumn {
  text?: never;
  number?: never;
  icon?: never;
  /** Keeps the keyboard at its record when the rows are read anew. */
  idOf: (row: Row) => Id | undefined;
  edit?: (row: Row) => void;
  remove?: (row: Row) => void;
  /** As for an icon. */
  nameOf?: (row: Row) => string | null | undefined;
  /** They show a picture alone. */
  pictures?: boolean;
}

/** A column of a data table says whether it holds texts or figures. */
export type Column<Row> =
  TextColumn<Row> | NumberColumn<Row> | IconColumn<Row> | DrawnColumn | ButtonColumn<Row>;

/** A record that is broken costs its own cell, not the whole table. */
export function cellOf<Row>(column: Column<Row>, row: Row, index: number): Cell {
  try {
    return read(column, row, index);
  } catch (error) {
    if (isDevMode()) console.error(error);
    return '----';
  }
}

function read<Row>(column: Column<Row>, row: Row, index: number): Cell {
  if (column.text) return String(column.text(row, index) ?? '');
  if (!column.number) return '';
  const { digits, unit = '', missing = '' } = column;
  const given = column.number(row, index) ?? '';
  const value = given === '' ? NaN : Number(given);
  if (!Number.isFinite(value)) {
    const text = typeof given === 'string' && given ? given : missing;
    return text && { value: NaN, text, unit };
  }
  return { value, text: digits ? formatNumber(value, 'en-US', digits) : String(given), unit };
}
