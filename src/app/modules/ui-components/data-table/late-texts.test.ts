/*
 * Follows the order in which `LateTexts` sends its requests, with subjects as answers so that the
 * test decides when each one ends.
 */
import { signal } from '@angular/core';
import { Subject } from 'rxjs';

import type { Column } from './column';
import { LateTexts } from './late-texts';

it('asks for four texts at a time, for the shown rows first, until nobody waits any more', () => {
  const rows = Array.from({ length: 12 }, (_, id) => ({ id, known: id === 0 ? 'Depot' : '' }));
  const asked: number[] = [];
  const answers = rows.map(() => new Subject<string>());
  const column: Column<(typeof rows)[0]> = {
    header: 'Address',
    text: ({ known }) => known,
    later: ({ id }) => {
      asked.push(id);
      // The second row has no place to look up.
      return id === 1 ? null : answers[id];
    },
  };
  const shown = signal([{ row: rows[10] }, { row: rows[0] }]);
  const texts = new LateTexts(shown);

  const asking = texts.ask([column], rows);
  // Row 10 is on screen, row 0 has its text already, and row 1 returns null and so takes up none
  // of the four places.
  expect(asked).toEqual([10, 1, 2, 3, 4]);
  shown.set([{ row: rows[7] }]);
  answers[3].next('Lake Road');
  answers[3].complete();
  expect(texts.get('Address', rows[3])).toBe('Lake Road');
  // The place that row 3 freed goes to row 7, now shown, before row 5.
  expect(asked.slice(5)).toEqual([7]);

  asking.unsubscribe();
  expect(asked).toHaveLength(6);
  expect(answers.some(({ observed }) => observed)).toBe(false);
});
