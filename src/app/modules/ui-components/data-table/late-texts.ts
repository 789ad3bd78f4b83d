import { type Signal, signal, untracked } from '@angular/core';
import { Subscription, finalize } from 'rxjs';

import type { Column, TextColumn } from './column';

/** Services that look addresses up refuse those who ask for many at once. */
const AT_ONCE = 4;

/** Texts that a table has to ask for, such as addresses: a few at a time, the shown rows first. */
export class LateTexts<Row> {
  private readonly known = new Map<string, WeakMap<WeakKey, string>>();
  private readonly answers = signal(0);
  private underWay = 0;

  constructor(private readonly page: Signal<readonly { row: Row }[]>) {}

  get isAsking(): boolean {
    return this.underWay > 0;
  }

  get(header: string, row: Row): string {
    this.answers();
    return this.known.get(header)?.get(row as WeakKey) ?? '';
  }

  /** Asks for what isn't known yet, until all is there or the result is unsubscribed. */
  ask(columns: readonly Column<Row>[], rows: readonly Row[]): Subscription {
    const all = new Subscription();
    for (const column of columns) {
      if ('later' in column && column.later) all.add(this.fill(column, rows));
    }
    return all;
  }

  private fill({ header, text, later }: TextColumn<Row>, rows: readonly Row[]): Subscription {
    const known = this.known.get(header) ?? new WeakMap<WeakKey, string>();
    this.known.set(header, known);
    const waiting = new Set(
      rows.filter((row, index) => !text(row, index) && !known.has(row as WeakKey)),
    );
    const requests = new Subscription();
    const askNext = (): void => {
      while (waiting.size && !requests.closed) {
        const shown = untracked(this.page).find(({ row }) => waiting.has(row));
        const row = shown?.row ?? waiting.values().next().value!;
        waiting.delete(row);
        const request = later!(row);
        if (!request) continue;
        this.underWay++;
        const ended = () => {
          this.underWay--;
          askNext();
        };
        requests.add(
          request.pipe(finalize(ended)).subscribe((answer) => {
            known.set(row as WeakKey, answer);
            this.answers.update((count) => count + 1);
          }),
        );
        return;
      }
    };
    for (let lane = 0; lane < AT_ONCE; lane++) askNext();
    return requests;
  }
}
