/*
 * Checks `tripRuns` against a limit of 50 km/h; each row's longitude is its index, so a run reads
 * as the indexes of its points, with "!" before a fast one.
 */
import type { TripRow } from '../../entity';
import { tripRuns } from './trip-lines';

/** Rows along a parallel, at these speeds in km/h. */
const trip = (...speeds: (number | string | null)[]) =>
  speeds.map((kmh, i): TripRow => [28, i, 0, kmh === null ? null : Number(kmh) / 1.852]);

// In the first case row 1 closes run "0" and opens a fast one that begins with point 0 again; row
// 3 does the same with point 2.
it.each([
  { name: 'a burst over the limit', rows: trip(10, 60, 60, 20), runs: ['0', '!0 1 2', '2 3'] },
  {
    name: 'a row at the limit or without speed',
    rows: trip(60, 50, null, 40),
    runs: ['!0 1 2', '2 3'],
  },
  { name: 'a single fast row', rows: trip(60), runs: ['!0'] },
  { name: 'no rows', rows: [], runs: [] },
  {
    name: 'a position that is none',
    rows: trip(10, 20, 30, 40).map((row, i) =>
      i % 3 ? ([[null, 0][i - 1], ...row.slice(1)] as never) : row,
    ),
    runs: ['0 3'],
  },
])('$name cuts a trip into $runs', ({ rows, runs }) => {
  const found = tripRuns(rows, 50).map(
    ({ points, isTooFast }) => (isTooFast ? '!' : '') + points.map(({ lng }) => lng).join(' '),
  );
  expect(found).toEqual(runs);
});
